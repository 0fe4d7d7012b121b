using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Local values of an animator's bones while they are being worked out.</summary>
sealed class Pose(int bones, int movers)
{
    public readonly Quaternion[] Rotations = new Quaternion[bones];
    public readonly Vector3[] Positions = new Vector3[movers];

    public void CopyFrom(Pose other)
    {
        other.Rotations.CopyTo(Rotations, 0);
        other.Positions.CopyTo(Positions, 0);
    }

    /// <summary>Moves some of the bones towards another pose.</summary>
    public void Blend(Pose towards, float share, AnimatorLayer layer)
    {
        foreach (int bone in layer.Bones)
            Rotations[bone] = share >= 1 ? towards.Rotations[bone] : Quaternion.Lerp(Rotations[bone], towards.Rotations[bone], share);
        foreach (int mover in layer.Movers)
            Positions[mover] = Vector3.Lerp(Positions[mover], towards.Positions[mover], share);
    }
}
