/*
 * Checks which cells of a level CellsSeenFrom returns: some but not all from the quay, and all
 * from high above.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class BakedLevelTests
{
    [Fact]
    public void Cells_behind_the_houses_are_left_out_but_show_from_above()
    {
        BakedLevel level = Quorvane.Engine.Assets.Load<BakedLevel>("levels/square/level.json");
        var onTheQuay = new Vector3(4.6f, 1.6f, 29.5f);
        ModelMesh[] seen = level.CellsSeenFrom(onTheQuay);

        // Lowered from 1.6 to 0.1, the point lies in the cell underfoot, which must be among them.
        Assert.Contains(seen, cell => cell.Bounds.Contains(onTheQuay - new Vector3(0, 1.5f, 0)));
        Assert.InRange(seen.Length, 5, level.Cells.Length - 5);
        Assert.Equal(level.Cells.Length, level.CellsSeenFrom(new Vector3(0, 40, 0)).Length);
    }
}
