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

    /// <summary>Puts a model into the clip's first picture. Without an animator it stays so.</summary>
    public void Pose(SceneObject model)
    {
        foreach (BoneTrack track in Tracks)
        {
            if (model.FindBelow(track.Bone)?.Transform is not { } bone)
                continue;
            if (track.Rotations != null)
                bone.LocalRotation = track.Rotations[0];
            if (track.Positions != null)
                bone.LocalPosition = track.Positions[0];
        }
    }

    public override string ToString() => Name;
}

/// <summary>One bone's values in a clip, a value a frame. Null where the clip leaves the bone as it is.</summary>
sealed record BoneTrack(string Bone, Quaternion[]? Rotations, Vector3[]? Positions);
