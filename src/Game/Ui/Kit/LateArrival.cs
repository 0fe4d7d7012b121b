using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>Keeps its element out of sight for a moment each time that it is shown.</summary>
public sealed class LateArrival : Component
{
    /// <summary>In seconds.</summary>
    public float Delay { get; set; }

    public override void OnEnabled() => Owner.GetOrAdd<Pulse>().Fade(0, 1, Motion.Open, Motion.Arrive, Delay);
}
