using System.Collections.Immutable;
using System.Numerics;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// Changes weapons in one gesture: a finger comes down on the weapon, slides towards another one and lifts. Lifted where it came down,
/// it reloads.
/// </summary>
public sealed class ItemSelectArea : InteractableZone
{
    /// <summary>Stands for the middle: reload.</summary>
    public const int Middle = 0;

    const int None = -1;

    /// <summary>Canvas units around the beginning that count as the middle.</summary>
    const float SelectRadius = 44;

    /// <summary>
    /// Degrees from straight up, to the right; the finger begins at the lower edge, so all lie above it. Sectors don't contain their bounds, so
    /// each reaches a little into the next: the first one in the list has it.
    /// </summary>
    static readonly ImmutableArray<(int Item, float From, float To)> Sectors = [(1, -135, -50), (2, -51, 1), (3, 0, 51), (4, 50, 135)];

    Vector2 start;
    int selected = None;

    public event Action? Opened;

    public event Action<int>? ItemHovered;

    public event Action<int>? ItemChosen;

    /// <summary>The finger has gone; after <see cref="ItemChosen"/>, if there was something to choose.</summary>
    public event Action? Closed;

    protected override void OnTouchBegan(TrackedTouch touch)
    {
        (start, selected) = (touch.AreaPosition, None);
        Opened?.Invoke();
    }

    protected override void OnTouchHeld(TrackedTouch touch)
    {
        int item = ItemAt(touch.AreaPosition - start);
        if (item == None || item == selected)
            return;
        selected = item;
        ItemHovered?.Invoke(item);
    }

    protected override void OnTouchEnded(TrackedTouch touch)
    {
        int item = touch.Phase == Engine.TouchPhase.Ended ? ItemAt(touch.AreaPosition - start) : None;
        if (item != None)
            ItemChosen?.Invoke(item);
        Closed?.Invoke();
    }

    static int ItemAt(Vector2 way)
    {
        if (way.Length() <= SelectRadius)
            return Middle;
        float angle = float.RadiansToDegrees(MathF.Atan2(way.X, way.Y));
        foreach (var (item, from, to) in Sectors)
        {
            if (angle > from && angle < to)
                return item;
        }

        return None;
    }
}
