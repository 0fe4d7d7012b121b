/*
 * Answers for a fallen body in occlusion tests with the positions of six bones, read afresh on
 * each call so that the answer follows the limbs while they move.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;

namespace Quorvane.Zandrove.Player;

/// <summary>Whether a fallen body can be seen.</summary>
public sealed class RagdollOcclusionController : ObjectOccludee
{
    readonly Vector3[] points = new Vector3[TestedBones.Length];
    BipedMap biped = null!;

    static ReadOnlySpan<BoneId> TestedBones => [BoneId.Head, BoneId.LeftHand, BoneId.RightHand, BoneId.LeftCalf, BoneId.RightCalf, BoneId.Spine1];

    public override void InitOccludee()
    {
        base.InitOccludee();
        biped = this.GetRequiredComponent<BipedMap>();
    }

    public override Bounds GetBounds() => Bounds.Around(GetTestPoints(default));

    /// <summary>
    /// Refills one array and returns a view of it, so a later call, also one through GetBounds,
    /// overwrites what an earlier caller still holds. The camera's position plays no part.
    /// </summary>
    public override ReadOnlySpan<Vector3> GetTestPoints(Vector3 cameraPosition)
    {
        for (int i = 0; i < points.Length; i++)
            points[i] = biped.RequireBone(TestedBones[i]).Position;
        return points;
    }
}
