using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Shows a <see cref="RouletteBand{T}"/> over the whole width of the screen, with a click for each thing that passes the marker.</summary>
public sealed class RouletteView : View
{
    public const float Height = 272;

    /// <summary>From the middle of a thing to that of the next one.</summary>
    const float Pitch = RouletteCellView.Width + 8;

    const float LeastSeconds = 5, MostSeconds = 6;

    readonly RouletteBand<InventoryItemDefinition> band = new();
    readonly RouletteCellView?[] cells = new RouletteCellView?[CellCount];
    readonly int[] shown = new int[CellCount];
    TaskCompletionSource? resting;

    /// <summary>Enough for the widest screens: nothing in sight is ever without one.</summary>
    const int CellCount = 13;

    public static RouletteView Add(SceneObject parent, float top)
    {
        SceneObject item = parent.AddElement("Roulette", Rectangle.Along(Side.Top, Height, top));
        item.Add(new Mask());
        item.Add(new Image { Color = Colors.Night, TakesPointer = false });
        var view = new RouletteView();
        for (int i = 0; i < CellCount; i++)
            view.cells[i] = RouletteCellView.Add(item);
        foreach (bool isRight in (bool[])[false, true])
        {
            Image edge = item.AddImage("Edge", Rectangle.Between(new(isRight ? 0.6f : 0, 0), new(isRight ? 1 : 0.4f, 1)), Shades.Fade, Colors.Shade.WithAlpha(0.92f));
            edge.Rectangle.Scale = new Vector2(isRight ? 1 : -1, 1);
        }

        return item.Add(view);
    }

    /// <summary>Runs at full speed until <see cref="StopAt"/>.</summary>
    public void Spin(InventoryItemDefinition[] strip)
    {
        Array.Fill(shown, int.MinValue);
        band.Spin(strip, World.Random.Range(LeastSeconds, MostSeconds));
        Show();
        ShowCells();
    }

    /// <summary>Slows down, and ends when the marker stands on the winner, or when the band was hidden.</summary>
    public Task StopAt(InventoryItemDefinition[] strip, InventoryItemDefinition winner)
    {
        band.StopAt(strip, winner, CellCount / 2);
        resting = new TaskCompletionSource();
        return resting.Task;
    }

    public void Reset()
    {
        band.Reset();
        Hide();
        End();
    }

    public override void Update(float seconds)
    {
        if (!band.IsRunning)
            return;
        if (band.Step(seconds) > 0)
            ThingSounds.PlayPass();
        ShowCells();
        if (!band.IsRunning)
            End();
    }

    /// <summary>Each cell keeps its thing as long as it is in sight; only one that has left on one side comes back with another.</summary>
    void ShowCells()
    {
        int first = band.Middle - (CellCount / 2);
        for (int index = first; index < first + CellCount; index++)
        {
            int i = ((index % CellCount) + CellCount) % CellCount;
            RouletteCellView cell = cells[i]!;
            if (shown[i] != index)
            {
                shown[i] = index;
                cell.SetDefinition(band[index]);
            }

            cell.Rectangle.Position = new Vector2((float)(index - band.Place) * Pitch, 0);
        }
    }

    void End()
    {
        TaskCompletionSource? waiting = resting;
        resting = null;
        waiting?.TrySetResult();
    }
}
