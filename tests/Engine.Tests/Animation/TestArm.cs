/*
 * Builds a model in code, so that animator tests need no asset files. Place parses the JSON
 * against this model and puts a second, equal one into the world with an Animator on it.
 * AssertSameBones then compares two such bodies by bone name. The names in the model, in the clips
 * and in the comparison must stay the same.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Animation;

/// <summary>A small body for animators: four bones in a row and three clips.</summary>
static class TestArm
{
    public static Animator Place(string name, string animatorJson)
    {
        AnimatorAsset asset = AnimatorAsset.Parse(name, animatorJson, _ => Model());
        return Model().Place(name).Add(new Animator { Asset = asset });
    }

    /// <summary>
    /// Places are compared, not turns: a wrong turn shows in the bones below it. A NaN fails too,
    /// because its comparison with 0.001 is false.
    /// </summary>
    public static void AssertSameBones(Animator a, Animator b, string when)
    {
        foreach (string bone in new[] { "Root", "Elbow", "Hand", "Tip" })
        {
            Vector3 expected = a.Owner.FindBelow(bone)!.Transform.Position;
            Vector3 actual = b.Owner.FindBelow(bone)!.Transform.Position;
            Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"{when}: {bone} is at {actual}, not at {expected}");
        }
    }

    /// <summary>Four bones of 0.3 m in a row, with clips that turn them about different axes.</summary>
    public static Engine.Model Model()
    {
        string[] names = ["Root", "Elbow", "Hand", "Tip"];
        // The second argument is the index of the parent: -1 for Root, which has none, then 0, 1
        // and 2. Root stands 1 m up and each further bone 0.3 m above its parent.
        ModelPart[] parts =
        [
            .. names.Select((name, i) => new ModelPart(
                name, i - 1, new Vector3(0, i == 0 ? 1 : 0.3f, 0), Quaternion.Identity, Vector3.One, [], false, null)),
        ];
        return new Engine.Model("arm", parts, null, new Dictionary<string, AnimationClip>
        {
            ["idle"] = Clip("idle", 2, Vector3.UnitX, 10),
            ["walk"] = Clip("walk", 1, Vector3.UnitZ, 60),
            ["run"] = Clip("run", 0.6f, Vector3.UnitY + Vector3.UnitZ, 80),
        });

        // The angle runs through one full sine, so the last frame equals the first and a loop has
        // no jump. Each bone is a tenth of a turn ahead of its parent: Elbow in "idle" starts at
        // 10° × sin 36°, about 5.9°. Only Root has a track of positions, a bob of 0.1 m.
        AnimationClip Clip(string name, float seconds, Vector3 axis, float degrees)
        {
            // One frame more than there are steps, so that both ends of the clip have a key and f
            // / (frames - 1) runs from 0 to 1.
            int frames = (int)(seconds * AnimationClip.FramesPerSecond) + 1;
            var tracks = names.Select((bone, i) => new BoneTrack(
                bone,
                [
                    .. Enumerable.Range(0, frames).Select(f => Quaternion.CreateFromAxisAngle(
                        Vector3.Normalize(axis), float.DegreesToRadians(degrees) * MathF.Sin(((f / (frames - 1f)) + (i * 0.1f)) * MathF.Tau))),
                ],
                i > 0 ? null : [.. Enumerable.Range(0, frames).Select(f => new Vector3(0, 1 + (0.1f * MathF.Sin(f / (frames - 1f) * MathF.Tau)), 0))]));
            return new AnimationClip(name, seconds, frames, [.. tracks]);
        }
    }
}
