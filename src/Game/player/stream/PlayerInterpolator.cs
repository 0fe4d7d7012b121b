/*
 * Blends two player snapshots into one, with a separate interpolator for each of movement, pose
 * and aim.
 */
namespace Quorvane.Zandrove.Player;

public sealed class PlayerInterpolator : Interpolator<PlayerSnapshot>
{
    /// <summary>
    /// Every call fills and returns this one object, so a caller must use or copy its values before
    /// the next call.
    /// </summary>
    readonly PlayerSnapshot result = new();
    readonly MovementInterpolator movement = new();
    readonly BodyAnimInterpolator bodyAnim = new();
    readonly AimInterpolator aim = new();

    /// <summary>A player whom nobody sees is only moved: pose and aim keep their last state.</summary>
    public OcclusionState Mode { get; set; }

    public override PlayerSnapshot Interpolate(PlayerSnapshot from, PlayerSnapshot to, float progress)
    {
        // Only the time is clamped here: at progress 1.2 it stays at to.Time, while the
        // interpolators below are given 1.2.
        result.Time = float.Lerp(from.Time, to.Time, Math.Clamp(progress, 0, 1));
        if (Mode == OcclusionState.Visible)
        {
            result.BodyAnim = bodyAnim.Interpolate(from.BodyAnim, to.BodyAnim, progress);
            result.Aim = aim.Interpolate(from.Aim, to.Aim, progress);
        }

        result.Movement = movement.Interpolate(from.Movement, to.Movement, progress);
        return result;
    }
}
