using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>Shakes and jolts what a camera shows. The camera comes back to where it was; several moves at once add up.</summary>
public sealed class CameraAnimationController : Component
{
    /// <summary>So that two hits in a row don't look the same.</summary>
    const int HitVariants = 3;

    readonly Dictionary<string, CameraMove> moves = Assets.Load<Dictionary<string, CameraMove>>(CameraMove.Path);
    readonly List<(CameraMove Move, float Strength, float Age)> playing = [];
    Vector3 place;
    Quaternion look;

    /// <summary>The head of somebody who is hit gives way.</summary>
    /// <param name="from">Where the shot came from, as the player looks.</param>
    public void PlayHit(HitSide from) => Play($"hit-{from.ToString().ToLowerInvariant()}-{World.Random.Range(0, HitVariants)}");

    /// <param name="name">One of those in <see cref="CameraMove.Path"/>.</param>
    /// <param name="strength">What its angles and ways are multiplied by.</param>
    public void Play(string name, float strength = 1)
    {
        if (playing.Count == 0)
            (place, look) = (Transform.LocalPosition, Transform.LocalRotation);
        playing.Add((moves[name], strength, 0));
    }

    /// <summary>Leaves the camera as it is now, for whoever takes it next.</summary>
    public void Stop() => playing.Clear();

    public override void LateUpdate(float seconds)
    {
        if (playing.Count == 0)
            return;
        Vector3 angles = default, offset = default;
        for (int i = playing.Count - 1; i >= 0; i--)
        {
            var (move, strength, age) = playing[i];
            age += seconds;
            playing[i] = (move, strength, age);
            if (age >= move.Seconds)
            {
                playing.RemoveAt(i);
                continue;
            }

            angles += move.Angles(age) * strength;
            offset += move.Offset(age) * strength;
        }

        Transform.SetLocalPose(place + Vector3.Transform(offset, look), look * Rotations.FromAngles(angles));
    }
}
