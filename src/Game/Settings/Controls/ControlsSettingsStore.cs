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
    /// Places an element by a layout: for the controls of a match and for the editor that arranges them. The element keeps
    /// its proportions and its colours.
    /// </summary>
    public static void ApplyElementLayout(Rectangle rectangle, HudElementLayout? layout)
    {
        if (layout == null)
            return;
        rectangle.Position = new Vector2(layout.X, layout.Y);
        foreach (Graphic graphic in rectangle.Owner.GetAllBelow<Graphic>())
            graphic.Color = graphic.Color with { A = (byte)Math.Round(Math.Clamp(layout.Alpha, 0, 1) * 255) };

        Vector2 size = rectangle.Size;
        float height = size.X > 0 ? layout.Width * size.Y / size.X : size.Y;
        rectangle.SizeDelta += new Vector2(layout.Width, height) - size;
    }

    protected override void OnLoaded()
    {
        // A text that says so has no layout, whatever else it holds.
        if (Current.UsesDefaultLayout)
            Current.HudLayout = null;
    }
}
