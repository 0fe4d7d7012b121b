using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// How rectangles find their values. Width and height resolve apart: heights may depend on widths (wrapped text), never
/// the other way. A stale rectangle has only stale ones below it, so that marking can stop early.
/// </summary>
public sealed partial class Rectangle
{
    const int Both = 3;

    Rectangle? parent;
    Canvas? ownCanvas;
    Vector2 place;
    Vector2 size;
    Vector2 content;
    int stale = Both;
    int staleContent = Both;

    internal LayoutGroup? Group { get; set; }

    /// <summary>The lower left corner, from the parent's lower left corner.</summary>
    internal Vector2 Place
    {
        get
        {
            Resolve();
            return place;
        }
    }

    /// <summary>An inactive element takes no room in a group, whether or not the group itself is shown.</summary>
    internal bool TakesPart => !ignoresLayout && !Owner.IsDestroyed && Owner.Active;

    bool IsPlacedByGroup => parent?.Group is { Enabled: true, IsDestroyed: false } && TakesPart;

    /// <summary>From the pivot to screen pixels, y up.</summary>
    internal Matrix3x2 PivotToScreen
    {
        get
        {
            if (Parent is not { } above)
                return ownCanvas == null ? Matrix3x2.Identity : Matrix3x2.CreateTranslation(pivot * Size) * Matrix3x2.CreateScale(ownCanvas.PixelsPerUnit);
            Resolve();
            return PivotToParent * Matrix3x2.CreateTranslation(-above.pivot * above.size) * above.PivotToScreen;
        }
    }

    /// <summary>From the pivot to the parent's lower left corner.</summary>
    internal Matrix3x2 PivotToParent
    {
        get
        {
            Vector2 at = place + (pivot * size);
            return rotation == 0 && scale == Vector2.One
                ? Matrix3x2.CreateTranslation(at)
                : Matrix3x2.CreateScale(scale) * Matrix3x2.CreateRotation(float.DegreesToRadians(rotation)) * Matrix3x2.CreateTranslation(at);
        }
    }

    internal override void OnAttaching(SceneObject newOwner)
    {
        if (newOwner.Rectangle != null)
            throw new InvalidOperationException($"{newOwner.Path} has a rectangle already. Add your own before the elements that need one.");
    }

    internal override void OnAttached()
    {
        Owner.Rectangle = this;
        FindParent();
        SizeChanged();
    }

    internal void SetCanvas(Canvas? canvas)
    {
        ownCanvas = canvas;
        FindParent();
        MarkStale();
    }

    /// <summary>An object moved to another parent, with all the rectangles on it or below it.</summary>
    internal static void FindParents(SceneObject moved)
    {
        if (moved.Rectangle is { } rectangle)
        {
            rectangle.FindParent();
            rectangle.AttendanceChanged();
            return;
        }

        foreach (SceneObject child in moved.Children)
            FindParents(child);
    }

    void FindParent()
    {
        parent = null;
        for (SceneObject? above = Owner.Parent; above != null && parent == null && ownCanvas == null; above = above.Parent)
            parent = above.Rectangle;
        stale = 0;
        MarkStale();
    }

    /// <summary>The element came, went, changed its place among its siblings, or was switched on or off.</summary>
    internal void AttendanceChanged()
    {
        MarkStale();
        if (parent?.Group != null)
            parent.ContentChanged();
        parent?.MarkChanged();
    }

    /// <summary>A text, a picture or a group on this element needs another size.</summary>
    internal void ContentChanged()
    {
        staleContent = Both;
        if (fitWidth || fitHeight)
            SizeChanged();
        else if (Group != null)
            MarkStale();
        MarkChanged();
    }

    internal void MarkStale()
    {
        staleContent |= 2;
        if (stale == Both)
            return;
        stale = Both;
        MarkStaleBelow(Owner);

        static void MarkStaleBelow(SceneObject item)
        {
            foreach (SceneObject child in item.Children)
            {
                if (child.Rectangle is { } rectangle)
                    rectangle.MarkStale();
                else
                    MarkStaleBelow(child);
            }
        }
    }

    /// <summary>Forgets all that is known about this element, for tests that compare with a fresh layout.</summary>
    internal void ForgetLayout() => stale = staleContent = Both;

    /// <summary>The canvas must be painted again.</summary>
    internal void MarkChanged()
    {
        Rectangle top = this;
        while (top.parent != null)
            top = top.parent;
        top.ownCanvas?.MarkChanged();
    }

    internal void Resolve()
    {
        if (stale == 0)
            return;
        Resolve(0);
        Resolve(1);
    }

    /// <summary>The size that the element would like to have in a layout group.</summary>
    internal float Wanted(int axis)
    {
        if (axis == 0 ? fitWidth : fitHeight)
            return Content(axis);
        return sizeDelta[axis];
    }

    /// <summary>A layout group sets the place of its child.</summary>
    internal void PlaceInGroup(int axis, float start, float length)
    {
        place = place.WithElement(axis, start);
        size = size.WithElement(axis, length);
        stale &= ~(1 << axis);
    }

    void SizeChanged()
    {
        MarkStale();
        MarkChanged();
        if (parent?.Group != null && !Owner.IsDestroyed)
            parent.ContentChanged();
    }

    void Resolve(int axis)
    {
        int bit = 1 << axis;
        if ((stale & bit) == 0)
            return;
        if (Parent is not { } above)
        {
            size = size.WithElement(axis, ownCanvas != null ? ownCanvas.SizeInUnits[axis] : sizeDelta[axis]);
            place = place.WithElement(axis, 0);
            stale &= ~bit;
            return;
        }

        above.Resolve(axis);
        if (IsPlacedByGroup)
        {
            above.Group!.Arrange(axis);
            if ((stale & bit) == 0)
                return;
        }

        float room = above.size[axis];
        float length = (axis == 0 ? fitWidth : fitHeight) ? Content(axis) : (room * (anchorMax[axis] - anchorMin[axis])) + sizeDelta[axis];
        float anchor = float.Lerp(anchorMin[axis], anchorMax[axis], pivot[axis]);
        size = size.WithElement(axis, length);
        place = place.WithElement(axis, (room * anchor) + position[axis] - (pivot[axis] * length));
        stale &= ~bit;
    }

    float Content(int axis)
    {
        // The height of a content depends on the width that it got.
        if (axis == 1)
            Resolve(0);
        int bit = 1 << axis;
        if ((staleContent & bit) == 0)
            return content[axis];
        float greatest = 0;
        foreach (Component component in Owner.Components)
        {
            if (component is CanvasElement { Enabled: true, IsDestroyed: false } element)
                greatest = MathF.Max(greatest, element.Measure(axis));
        }

        content = content.WithElement(axis, greatest);
        staleContent &= ~bit;
        return greatest;
    }

    float AnchorDistance(int axis)
    {
        if (Parent is not { } above || anchorMin[axis] == anchorMax[axis])
            return 0;
        above.Resolve(axis);
        return above.size[axis] * (anchorMax[axis] - anchorMin[axis]);
    }
}
