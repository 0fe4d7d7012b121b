using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Lets the face of a character live: eyes blink, look somewhere, and close; brows and mouth tell a mood. It lies on the model's root.</summary>
public sealed class CharacterFace : Component
{
    /// <summary>The names of the bones.</summary>
    public const string Irises = nameof(Irises), Eyelids = nameof(Eyelids), Brows = nameof(Brows), Mouth = nameof(Mouth);

    /// <summary>Metres by which a lid comes down until the eye is shut.</summary>
    const float LidHeight = 0.0235f;

    /// <summary>Degrees by which eyes turn at most: farther aside, one would see nothing but their white.</summary>
    const float MostAside = 4, MostUp = 2;

    const float BlinkSeconds = 0.15f, LeastSecondsOpen = 1.5f, MoreSecondsOpen = 3.5f;

    /// <summary>How long eyes are shut by a hit, and the pain stays in the face; and how long somebody is glad of a victory.</summary>
    const float WinceSeconds = 0.22f, PainSeconds = 0.7f, GladSeconds = 2;

    /// <summary>From one mood to the next.</summary>
    const float SecondsToChange = 0.12f;

    static readonly Look Calm = new(0, 0, 0), Tense = new(0.32f, -0.0065f, -0.003f), Pain = new(0.5f, -0.009f, -0.009f), Glad = new(0.14f, 0.003f, 0.009f);

    Transform head = null!;
    Transform irises = null!;
    Transform lids = null!;
    Transform brows = null!;
    Transform mouth = null!;
    Vector3 restOfLids;
    Vector3 restOfBrows;
    Vector3 restOfMouth;
    Look from;
    Look to;
    Look shown;
    float change = 1;
    float shut;
    float? untilBlink;
    float sinceHit = float.PositiveInfinity;
    float gladFor;

    /// <summary>True for the dead.</summary>
    public bool IsAsleep { get; init; }

    /// <summary>Whoever aims narrows their eyes.</summary>
    public bool IsTense { get; set; }

    /// <summary>Gives a face to a model that has eyes. First-person arms have none.</summary>
    public static CharacterFace? AddTo(SceneObject model, bool isAsleep = false)
    {
        ArgumentNullException.ThrowIfNull(model);
        return model.FindBelow(Eyelids) is null ? null : model.Add(new CharacterFace { IsAsleep = isAsleep });
    }

    /// <summary>Whether a bone is one of a face. They all hang on the head's.</summary>
    public static bool Owns(string bone) => bone is Irises or Eyelids or Brows or Mouth;

    public override void OnCreated()
    {
        irises = Owner.FindBelow(Irises)!.Transform;
        lids = Owner.FindBelow(Eyelids)!.Transform;
        brows = Owner.FindBelow(Brows)!.Transform;
        mouth = Owner.FindBelow(Mouth)!.Transform;
        head = lids.Parent!;
        (restOfLids, restOfBrows, restOfMouth) = (lids.LocalPosition, brows.LocalPosition, mouth.LocalPosition);
        Shut(IsAsleep ? 1 : 0);
    }

    public override void LateUpdate(float seconds)
    {
        if (IsAsleep)
            return;
        sinceHit += seconds;
        gladFor -= seconds;
        untilBlink = untilBlink is { } left and >= -BlinkSeconds ? left - seconds : SecondsUntilBlink();
        Take(sinceHit < PainSeconds ? Pain : gladFor > 0 ? Glad : IsTense ? Tense : Calm, seconds);
        float blink = sinceHit < WinceSeconds ? 1 : untilBlink < 0 ? MathF.Sin(MathF.PI * -untilBlink.Value / BlinkSeconds) : 0;
        Shut(Math.Max(blink, shown.Lids));
    }

    /// <summary>Presses the eyes shut for a moment, and shows the pain a little longer.</summary>
    public void Wince() => sinceHit = 0;

    public void Grin() => gladFor = GladSeconds;

    /// <summary>Turns the eyes as far as they can towards a direction of the world.</summary>
    public void LookAlong(Vector3 direction)
    {
        Vector3 way = Vector3.Transform(direction, Quaternion.Conjugate(head.Rotation));
        float aside = float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), up = float.RadiansToDegrees(MathF.Asin(Math.Clamp(way.Y, -1, 1)));
        irises.LocalRotation = Rotations.FromAngles(-Math.Clamp(up, -MostUp, MostUp), Math.Clamp(aside, -MostAside, MostAside));
    }

    /// <summary>Opens the eyes at once and lets them look ahead, for the picture of somebody who has won.</summary>
    public void PoseForPicture()
    {
        irises.LocalRotation = Quaternion.Identity;
        (sinceHit, untilBlink) = (float.PositiveInfinity, LeastSecondsOpen);
        (to, change) = (Glad, 1);
        Show(Glad with { Lids = 0 });
        Shut(0);
    }

    /// <summary>Where they stand and when tells how long eyes stay open: nobody blinks in time with their neighbours, also not those who were made together.</summary>
    float SecondsUntilBlink()
    {
        float share = MathF.Abs((head.Position.X * 1.7f) + (head.Position.Z * 2.3f) + (float)(World.Clock.Time % 97)) % 1;
        return LeastSecondsOpen + (MoreSecondsOpen * share);
    }

    void Take(in Look mood, float seconds)
    {
        if (to != mood)
            (from, to, change) = (shown, mood, 0);
        if (change >= 1)
            return;
        change = Math.Min(1, change + (seconds / SecondsToChange));
        Show(new(float.Lerp(from.Lids, to.Lids, change), float.Lerp(from.Brows, to.Brows, change), float.Lerp(from.Mouth, to.Mouth, change)));
    }

    void Show(in Look look)
    {
        shown = look;
        brows.LocalPosition = restOfBrows + new Vector3(0, look.Brows, 0);
        mouth.LocalPosition = restOfMouth + new Vector3(0, look.Mouth, 0);
    }

    void Shut(float share)
    {
        if (share == shut)
            return;
        shut = share;
        lids.LocalPosition = restOfLids - new Vector3(0, LidHeight * share, 0);
    }

    /// <param name="Lids">How far they are shut, from 0 to 1.</param>
    /// <param name="Brows">Metres by which their inner ends are higher.</param>
    /// <param name="Mouth">Metres by which its corners are.</param>
    readonly record struct Look(float Lids, float Brows, float Mouth);
}
