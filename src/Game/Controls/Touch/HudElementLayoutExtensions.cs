using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Controls;

namespace Quorvane.Zandrove.Controls;

static class HudElementLayoutExtensions
{
    /// <summary>
    /// Puts an element where the player wants it. Places are counted from the middle of its parent, which is as large as the screen; the
    /// element keeps its proportions.
    /// </summary>
    public static void ApplyTo(this HudElementLayout layout, Rectangle element)
    {
        float proportions = element.Height / element.Width;
        element.AnchorMin = element.AnchorMax = element.Pivot = new(0.5f);
        element.Position = new(layout.X, layout.Y);
        element.SizeDelta = new(layout.Width, layout.Width * proportions);
        element.Owner.GetOrAdd<CanvasGroup>().Alpha = layout.Alpha;
    }
}
