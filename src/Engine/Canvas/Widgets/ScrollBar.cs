namespace Quorvane.Engine;

/// <summary>Lets the player grab the bar of a scroll area, or click beside it to jump there. It lies on the way of the bar.</summary>
public sealed class ScrollBar : CanvasElement, IPointerDown, IDrag
{
    float held;   // where the bar was grabbed, as a part of its way from its lower end

    public ScrollArea? Area { get; set; }

    public void OnPointerDown(PointerData pointer)
    {
        if (Area?.Bar is not { } bar)
            return;
        float at = PlaceOf(pointer);
        held = at >= bar.AnchorMin.Y && at <= bar.AnchorMax.Y ? at - bar.AnchorMin.Y : (bar.AnchorMax.Y - bar.AnchorMin.Y) / 2;
        OnDrag(pointer);
    }

    public void OnDrag(PointerData pointer)
    {
        if (Area?.Bar is not { } bar)
            return;
        float room = 1 - (bar.AnchorMax.Y - bar.AnchorMin.Y);
        if (room > 0)
            Area.VerticalPosition = (PlaceOf(pointer) - held) / room;
    }

    float PlaceOf(PointerData pointer)
    {
        Area area = Rectangle.Area;
        return (Rectangle.FromScreen(pointer.Position).Y - area.Y) / area.Height;
    }
}
