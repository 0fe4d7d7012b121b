namespace Quorvane.Engine;

public sealed partial class World
{
    Physics? physics;

    /// <summary>Rays, sweeps, triggers and rigid bodies. Made on first use; a world that never asks pays nothing.</summary>
    public Physics Physics => physics ??= new Physics(this);
}
