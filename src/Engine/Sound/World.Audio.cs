namespace Quorvane.Engine;

public sealed partial class World
{
    /// <summary>What this world's player hears.</summary>
    public Audio Audio => field ??= new Audio(this);
}
