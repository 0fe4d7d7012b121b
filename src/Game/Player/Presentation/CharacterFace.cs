using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Lets the eyes of a character live: they blink, look somewhere, and close. It lies on the model's root.</summary>
public sealed class CharacterFace : Component
{
    /// <summary>The names of the bones.</summary>
    public const string Irises = nameof(Irises), Eyelids = nameof(Eyelids);

    /// <summary>Metres by which a lid comes down until the eye is shut.</summary>
    const float LidHeight = 0.0235f;

    /// <summary>Degrees by which eyes turn at most: farther aside, one would see nothing but their white.</summary>
    const float MostAside = 4, MostUp = 2;

    const float BlinkSeconds = 0.15f, LeastSecondsOpen = 1.5f, MoreSecondsOpen = 3.5f, WinceSeconds = 0.22f;

    Transform head = null!;
    Transform irises = null!;
    Transform lids = null!;
    Vector3 openLids;
    float shut;
    float untilBlink;
    float winceLeft;

    /// <summary>True for the dead.</summary>
    public bool IsAsleep { get; init; }

    /// <summary>Gives a face to a model that has eyes. First-person arms have none.</summary>
    public static CharacterFace? AddTo(SceneObject model, bool isAsleep = false)
    {
        ArgumentNullException.ThrowIfNull(model);
        return model.FindBelow(Eyelids) is null ? null : model.Add(new CharacterFace { IsAsleep = isAsleep });
    }

    public override void OnCreated()
    {
        irises = Owner.FindBelow(Irises)!.Transform;
        lids = Owner.FindBelow(Eyelids)!.Transform;
        head = lids.Parent!;
        openLids = lids.LocalPosition;
        Shut(IsAsleep ? 1 : 0);
    }

    public override void LateUpdate(float seconds)
    {
        if (IsAsleep)
            return;
        winceLeft -= seconds;
        untilBlink -= seconds;
        if (untilBlink < -BlinkSeconds)
        {
            // Where they stand and when tells how long eyes stay open: nobody blinks in time with their neighbours.
            float share = MathF.Abs((head.Position.X * 1.7f) + (head.Position.Z * 2.3f) + (float)(World.Clock.Time % 97)) % 1;
            untilBlink = LeastSecondsOpen + (MoreSecondsOpen * share);
        }

        Shut(winceLeft > 0 ? 1 : untilBlink < 0 ? MathF.Sin(MathF.PI * -untilBlink / BlinkSeconds) : 0);
    }

    /// <summary>Presses the eyes shut for a moment.</summary>
    public void Wince() => winceLeft = WinceSeconds;

    /// <summary>Turns the eyes as far as they can towards a direction of the world.</summary>
    public void LookAlong(Vector3 direction)
    {
        Vector3 way = Vector3.Transform(direction, Quaternion.Conjugate(head.Rotation));
        float aside = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), up = float.RadiansToDegrees(MathF.Asin(Math.Clamp(way.Y, -1, 1)));
        irises.LocalRotation = Rotations.FromAngles(-Math.Clamp(up, -MostUp, MostUp), Math.Clamp(aside, -MostAside, MostAside));
    }

    /// <summary>Opens the eyes at once and lets them look ahead, for a picture.</summary>
    public void Open()
    {
        irises.LocalRotation = Quaternion.Identity;
        (winceLeft, untilBlink) = (0, LeastSecondsOpen);
        Shut(0);
    }

    void Shut(float share)
    {
        if (share == shut)
            return;
        shut = share;
        lids.LocalPosition = openLids - new Vector3(0, LidHeight * share, 0);
    }
}
