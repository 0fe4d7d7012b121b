using System.Numerics;

namespace Quorvane.Engine;

/// <summary>One named animation: local values of bones, sampled evenly from the first frame to the last.</summary>
public sealed class AnimationClip
{
    /// <summary>What the animations are made with.</summary>
    public const float FramesPerSecond = 30;

    internal AnimationClip(string name, float seconds, int frames, BoneTrack[] tracks)
    {
        Name = name;
        Seconds = seconds;
        Frames = frames;
        Tracks = tracks;
    }

    public string Name { get; }

    public float Seconds { get; }

    /// <summary>What its maker wrote to it for the game, as JSON, or null.</summary>
    public string? Notes { get; internal init; }

    internal int Frames { get; }

    internal BoneTrack[] Tracks { get; }

    /// <summary>Puts a model into one of the clip's pictures. Without an animator it stays so.</summary>
    /// <param name="model">Whose bones have the clip's names.</param>
    /// <param name="part">Of the clip: 0 is its first picture, 1 its last one.</param>
    public void Pose(SceneObject model, float part = 0)
    {
        foreach (BoneTrack track in Tracks)
        {
            if (model.FindBelow(track.Bone)?.Transform is not { } bone)
                continue;
            if (track.Rotations != null)
                bone.LocalRotation = track.Rotations[(int)(part * (track.Rotations.Length - 1))];
            if (track.Positions != null)
                bone.LocalPosition = track.Positions[(int)(part * (track.Positions.Length - 1))];
        }
    }

    public override string ToString() => Name;
}

/// <summary>One bone's values in a clip, a value a frame. Null where the clip leaves the bone as it is.</summary>
sealed record BoneTrack(string Bone, Quaternion[]? Rotations, Vector3[]? Positions);
