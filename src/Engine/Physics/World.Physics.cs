namespace Quorvane.Engine;

public sealed partial class World
{
    Physics? physics;

    /// <summary>Rays, sweeps, triggers and rigid bodies. Made on first use; a world that never asks pays nothing.</summary>
    public Physics Physics => physics ??= new Physics(this);

    /// <summary>How much of the next physics step has passed already, from 0 to 1.</summary>
    internal float StepProgress => Math.Clamp(physicsDebt / Options.PhysicsStep, 0, 1);
}
