using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>One control that the player arranges: a press chooses it, and a drag moves it.</summary>
public sealed class ControlsCustomization : Component, IPointerDown, IDrag, IPointerClick
{
    Vector2 grabbedAt;

    public required CustomizableElementKind Kind { get; init; }

    public required Action<ControlsCustomization> Selected { get; init; }

    public required Action<ControlsCustomization> Moved { get; init; }

    /// <summary>Where the element may be instead of a wanted place, counted from the middle of the screen.</summary>
    public required Func<ControlsCustomization, Vector2, Vector2> Hold { get; init; }

    public Rectangle Rectangle => field ??= Require<Rectangle>();

    public float Width
    {
        get => Rectangle.Width * Rectangle.Scale.X;
        set
        {
            ControlsSettingsStore.SetWidth(Rectangle, value);
            MoveTo(Rectangle.Position);   // it may touch an edge now
        }
    }

    public float Opacity
    {
        get => Get<CanvasGroup>()?.Alpha ?? (Owner.GetBelow<Graphic>()!.Color.A / 255f);
        set => ControlsSettingsStore.SetOpacity(Rectangle, value);
    }

    float Least => Limits.Least;

    (float Least, float Greatest) Limits => Kind switch
    {
        CustomizableElementKind.InteractableButton => (ControlsSettings.LeastButtonWidth, ControlsSettings.GreatestButtonWidth),
        CustomizableElementKind.WeaponInfoView => (ControlsSettings.LeastWeaponInfoWidth, ControlsSettings.GreatestWeaponInfoWidth),
        CustomizableElementKind.Joystick => (ControlsSettings.LeastJoystickWidth, ControlsSettings.GreatestJoystickWidth),
        _ => throw new InvalidOperationException($"{Kind} has no size."),
    };

    /// <summary>From 0 for the smallest to 1 for the largest.</summary>
    public float RelativeWidth
    {
        get => Math.Clamp((Width - Least) / (Limits.Greatest - Least), 0, 1);
        set => Width = float.Lerp(Least, Limits.Greatest, value);
    }

    /// <summary>Counts its place from the middle of the screen, without moving it, and lets it take the pointer.</summary>
    public override void OnCreated()
    {
        Rectangle parent = Rectangle.Parent!;
        Vector2 middle = parent.FromScreen(Rectangle.ToScreen(Rectangle.Area.Center)) - parent.Area.Center;
        Vector2 size = Rectangle.Size;
        Rectangle.AnchorMin = Rectangle.AnchorMax = Rectangle.Pivot = new Vector2(0.5f);
        if (!Rectangle.FitWidth)
            Rectangle.SizeDelta = size;
        Rectangle.Position = middle;
        foreach (Graphic graphic in Owner.GetAllBelow<Graphic>())
            graphic.TakesPointer = true;
    }

    public HudElementLayout Capture() => new() { X = Rectangle.Position.X, Y = Rectangle.Position.Y, Width = Width, Alpha = Opacity };

    public void MoveTo(Vector2 place) => Rectangle.Position = Hold(this, place);

    /// <summary>It is grabbed here and not where the drag begins: a fast mouse is far away by then.</summary>
    void IPointerDown.OnPointerDown(PointerData pointer)
    {
        grabbedAt = PlaceOf(pointer) - Rectangle.Position;
        Selected(this);
    }

    void IDrag.OnDrag(PointerData pointer)
    {
        MoveTo(PlaceOf(pointer) - grabbedAt);
        Moved(this);
    }

    /// <summary>So that a click doesn't go on to the ground, which lets go of what is chosen.</summary>
    void IPointerClick.OnPointerClick(PointerData pointer)
    {
    }

    Vector2 PlaceOf(PointerData pointer) => Rectangle.Parent!.FromScreen(pointer.Position) - Rectangle.Parent.Area.Center;
}
