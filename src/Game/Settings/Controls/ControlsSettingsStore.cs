using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings.Controls;

public sealed class ControlsSettingsStore : SettingsStore<ControlsSettingsStore, ControlsSettings>
{
    protected override string Name => "settings.controls";

    public override IEnumerator<Wait> Save(ControlsSettings record)
    {
        record.UsesDefaultLayout = record.HudLayout == null;
        return base.Save(record);
    }

    /// <summary>
    /// Puts an element where the player wants it: for the controls of a match and for the editor that arranges them. Places are
    /// counted from the middle of its parent. The element keeps its proportions and its colours.
    /// </summary>
    public static void ApplyElementLayout(Rectangle rectangle, HudElementLayout? layout)
    {
        if (layout == null)
            return;
        Vector2 size = rectangle.Size;
        rectangle.AnchorMin = rectangle.AnchorMax = rectangle.Pivot = new Vector2(0.5f);
        rectangle.Position = new Vector2(layout.X, layout.Y);
        rectangle.SizeDelta = new Vector2(layout.Width, size.X > 0 ? layout.Width * size.Y / size.X : size.Y);
        foreach (Graphic graphic in rectangle.Owner.GetAllBelow<Graphic>(includeInactive: true))
            graphic.Color = graphic.Color.WithAlpha(layout.Alpha);
    }

    protected override void OnLoaded()
    {
        // A text that says so has no layout, whatever else it holds.
        if (Current.UsesDefaultLayout)
            Current.HudLayout = null;
    }
}
