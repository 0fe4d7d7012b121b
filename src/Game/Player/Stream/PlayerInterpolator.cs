using System.Numerics;

namespace Quorvane.Zandrove.Player;

public sealed class PlayerInterpolator : Interpolator<PlayerSnapshot>
{
    /// <summary>A player whose update is late goes on as before for so long at most. In seconds.</summary>
    const float LongestGuess = 0.1f;

    /// <summary>A wrong guess is taken back little by little, or players would jump whenever an update was lost. In seconds.</summary>
    const float SecondsToTakeBack = 0.15f;

    /// <summary>Who is farther away was moved there. In metres.</summary>
    const float FarthestMistake = 1;

    readonly PlayerSnapshot result = new();
    readonly MovementInterpolator movement = new();
    readonly BodyAnimInterpolator bodyAnim = new();
    readonly AimInterpolator aim = new();
    readonly WeaponryInterpolator weaponry = new();

    /// <summary>What was shown last without knowing it, and when; and of when the update was that it went on from. In the owner's time.</summary>
    (Vector3 Position, float Time, float KnownTime)? guess;

    /// <summary>How far the last guess was off, and when that turned out.</summary>
    Vector3 mistake;
    float mistakeTime;

    /// <summary>A player whom nobody sees moves, shoots and reloads, as can be heard; the aim keeps its last state.</summary>
    public OcclusionState Mode { get; set; }

    /// <summary>For another life.</summary>
    public void Forget()
    {
        guess = null;
        mistake = default;
    }

    public override PlayerSnapshot Interpolate(PlayerSnapshot from, PlayerSnapshot to, float progress)
    {
        Mix(from, to, progress);
        if (guess is { } guessed)
        {
            float part = Math.Clamp((guessed.Time - from.Time) / (to.Time - from.Time), 0, 1);
            Learn(guessed.Position, Vector3.Lerp(from.Movement.Position, to.Movement.Position, part), result.Time);
            guess = null;
        }

        result.Movement.Position += MistakeAt(result.Time);
        return result;
    }

    public override PlayerSnapshot Continue(PlayerSnapshot newest, float seconds)
    {
        Mix(newest, newest, 1);
        float time = newest.Time + seconds;
        if (guess is { } guessed && guessed.KnownTime != newest.Time)
            Learn(guessed.Position, PositionAfter(newest, guessed.Time - newest.Time), time);
        result.Movement.Position = PositionAfter(newest, seconds) + MistakeAt(time);
        guess = (result.Movement.Position, time, newest.Time);
        foreach (AnimatorLayerState layer in result.BodyAnim.Layers)
            layer.NormalizedTime = newest.BodyAnim.Layers[layer.Layer].NormalizedTime + (layer.StateRate * Math.Min(seconds, LongestGuess));
        return result;
    }

    static Vector3 PositionAfter(PlayerSnapshot newest, float seconds) =>
        newest.Movement.Position + (newest.Movement.Velocity * Math.Min(seconds, LongestGuess));

    void Learn(Vector3 shown, Vector3 right, float time)
    {
        mistake = shown - right;
        mistakeTime = time;
        if (mistake.Length() > FarthestMistake)
            mistake = default;
    }

    Vector3 MistakeAt(float time) => mistake * Math.Clamp(1 - ((time - mistakeTime) / SecondsToTakeBack), 0, 1);

    void Mix(PlayerSnapshot from, PlayerSnapshot to, float progress)
    {
        result.Time = float.Lerp(from.Time, to.Time, Math.Clamp(progress, 0, 1));
        if (Mode == OcclusionState.Visible)
            result.Aim = aim.Interpolate(from.Aim, to.Aim, progress);
        result.BodyAnim = bodyAnim.Interpolate(from.BodyAnim, to.BodyAnim, progress);
        result.Movement = movement.Interpolate(from.Movement, to.Movement, progress);
        result.Weaponry = weaponry.Interpolate(from.Weaponry, to.Weaponry, progress);
    }
}
