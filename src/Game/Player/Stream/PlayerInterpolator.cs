namespace Quorvane.Zandrove.Player;

public sealed class PlayerInterpolator : Interpolator<PlayerSnapshot>
{
    /// <summary>A player whose update is late goes on as before for so long at most. In seconds.</summary>
    const float LongestGuess = 0.1f;

    readonly PlayerSnapshot result = new();
    readonly MovementInterpolator movement = new();
    readonly BodyAnimInterpolator bodyAnim = new();
    readonly AimInterpolator aim = new();
    readonly WeaponryInterpolator weaponry = new();

    /// <summary>A player whom nobody sees moves and shoots; pose and aim keep their last state.</summary>
    public OcclusionState Mode { get; set; }

    public override PlayerSnapshot Interpolate(PlayerSnapshot from, PlayerSnapshot to, float progress)
    {
        result.Time = float.Lerp(from.Time, to.Time, Math.Clamp(progress, 0, 1));
        if (Mode == OcclusionState.Visible)
        {
            result.BodyAnim = bodyAnim.Interpolate(from.BodyAnim, to.BodyAnim, progress);
            result.Aim = aim.Interpolate(from.Aim, to.Aim, progress);
        }

        result.Movement = movement.Interpolate(from.Movement, to.Movement, progress);
        result.Weaponry = weaponry.Interpolate(from.Weaponry, to.Weaponry, progress);
        return result;
    }

    public override PlayerSnapshot Continue(PlayerSnapshot newest, float seconds)
    {
        Interpolate(newest, newest, 1);
        seconds = Math.Min(seconds, LongestGuess);
        result.Movement.Position += result.Movement.Velocity * seconds;
        foreach (AnimatorLayerState layer in result.BodyAnim.Layers)
            layer.NormalizedTime = newest.BodyAnim.Layers[layer.Layer].NormalizedTime + (layer.StateRate * seconds);
        return result;
    }
}
