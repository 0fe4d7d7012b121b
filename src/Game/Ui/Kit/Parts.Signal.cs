using Quorvane.Engine;

namespace Quorvane.Zandrove.Kit;

public static partial class Parts
{
    /// <summary>Three bars that tell how good a line is. They take 18 × 16 units in the middle of their place.</summary>
    public static SignalView AddSignal(this SceneObject parent, string name, Rectangle place)
    {
        const float width = 18, barWidth = 4, step = 7;
        SceneObject item = parent.AddElement(name, place);
        SceneObject bars = item.AddElement("Bars", Rectangle.At(Corner.Center, 0, 0, width, 16));
        Image[] all = [.. ((ReadOnlySpan<float>)[6, 10, 15]).ToArray().Select((height, i) =>
            bars.AddImage($"{i}", Rectangle.At(Corner.BottomLeft, i * step, 0, barWidth, height), new RoundedShape(1)))];
        SignalView view = item.Add(new SignalView { Bars = all });
        view.Show(null);
        return view;
    }
}
