namespace Quorvane.Engine;

public sealed partial class World
{
    /// <summary>What the game keeps on the machine, and what it may ask of it.</summary>
    public Device Device => field ??= new Device(this);
}
