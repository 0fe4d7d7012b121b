namespace Quorvane.Engine;

public sealed partial class World
{
    /// <summary>What this world shows. Without a window it keeps its sizes and draws nothing.</summary>
    public WorldDrawing Drawing => field ??= new WorldDrawing(this);
}
