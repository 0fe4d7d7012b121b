using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Grids that take the whole width of the screen.</summary>
static class MarketGrid
{
    const float CellWidth = 219, CellHeight = 168;

    /// <summary>Below the market's bar.</summary>
    public static Rectangle Place => Rectangle.Fill(new Edges(Space.MenuLeft, 20, Space.Screen, 128));

    /// <summary>Adds a grid of things whose columns share the width: five on most screens, four on narrow ones.</summary>
    public static void AddMarketGrid<TV, TM>(this SceneObject parent, string name, SlideView<TV, TM> grid, Func<SceneObject, TV> addCell)
        where TV : View
        where TM : class
    {
        parent.AddSlides(name, Place, grid, new(CellWidth, CellHeight), addCell, emptyIcon: Icons.Market);
        grid.LayoutGroup!.Alignment = Corner.TopLeft;
        grid.LayoutGroup.Rectangle.Parent!.OffsetMin = new(0, 43);   // three rows fit just so, closer to the pages' bar than in other grids
    }

    /// <summary>To be called before the grid counts its cells.</summary>
    public static void ShareWidth(this GridLayout grid)
    {
        float gap = grid.Spacing.X, width = grid.Rectangle.Width;
        int columns = Math.Max(1, (int)MathF.Round((width + gap) / (CellWidth + gap)));
        float shared = MathF.Floor((width - ((columns - 1) * gap)) / columns);
        if (grid.CellSize.X != shared)
            grid.CellSize = grid.CellSize with { X = shared };
    }

    /// <summary>The amount at the right end of a thing's name.</summary>
    public static PriceView AddPriceOfThing(this InventoryItemView view) => view.NameLine!.AddMoney("Price", Rectangle.Fitted());
}
