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
    /// counted from the middle of its parent. The element keeps its proportions and its colours, and stays inside: it may have been
    /// arranged on a wider screen.
    /// </summary>
    public static void ApplyElementLayout(Rectangle rectangle, HudElementLayout? layout)
    {
        if (layout == null)
            return;
        rectangle.AnchorMin = rectangle.AnchorMax = rectangle.Pivot = new Vector2(0.5f);
        SetWidth(rectangle, layout.Width);
        SetOpacity(rectangle, layout.Alpha);
        rectangle.Position = HoldInside(rectangle, new Vector2(layout.X, layout.Y));
    }

    /// <summary>Changes the height along with the width. What is as wide as its content grows as a whole.</summary>
    public static void SetWidth(Rectangle rectangle, float width)
    {
        Vector2 size = rectangle.Size;
        if (rectangle.FitWidth)
            rectangle.Scale = new Vector2(size.X > 0 ? width / size.X : 1);
        else
            rectangle.SizeDelta = new Vector2(width, size.X > 0 ? width * size.Y / size.X : size.Y);
    }

    /// <summary>Of an element and all that it shows.</summary>
    public static void SetOpacity(Rectangle rectangle, float alpha)
    {
        if (rectangle.Owner.Get<CanvasGroup>() is { } group)
        {
            group.Alpha = alpha;
            return;
        }

        foreach (Graphic graphic in rectangle.Owner.GetAllBelow<Graphic>(includeInactive: true))
            graphic.Color = graphic.Color.WithAlpha(alpha);
    }

    /// <summary>The place next to the wanted one at which no part of the element lies outside of its parent.</summary>
    /// <param name="wanted">Of its middle, counted from the parent's.</param>
    public static Vector2 HoldInside(Rectangle rectangle, Vector2 wanted)
    {
        if (rectangle.Parent is not { } parent)
            return wanted;
        Vector2 room = Vector2.Max(Vector2.Zero, (parent.Size - (rectangle.Size * rectangle.Scale)) / 2);
        return Vector2.Clamp(wanted, -room, room);
    }

    protected override void OnLoaded()
    {
        // A text that says so has no layout, whatever else it holds.
        if (Current.UsesDefaultLayout)
            Current.HudLayout = null;
        base.OnLoaded();
    }

    protected override void Apply() => World.Current.Input.ChosenKeys = PlayerKeys.Valid(Current.Keys);
}
