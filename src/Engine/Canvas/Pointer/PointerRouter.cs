using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Brings what fingers and mouse do to the elements under them.</summary>
sealed class PointerRouter(World world)
{
    /// <summary>How far a finger moves before a press becomes a drag, as a part of the screen's height.</summary>
    const float DragDistance = 0.012f;

    readonly List<PointerData> pointers = [];
    readonly PointerData mouse = new(Touch.Mouse);

    public void Step()
    {
        Input input = world.Input;
        bool isMouseFree = !input.IsCursorCaptured && (input.MousePosition != default || mouse.Position != default);   // bots have none, and never move it
        foreach (Touch touch in input.Touches)
            Step(touch);
        if (isMouseFree && !IsPressed(mouse))
            MoveTo(mouse, input.MousePosition);
        else if (!isMouseFree)
            Leave(mouse);
        mouse.Wheel = isMouseFree ? input.Wheel : default;
        if (mouse.Wheel != default)
            Call<IWheel>(NearestWith<IWheel>(mouse.Over), mouse, static (handler, data) => handler.OnWheel(data));
    }

    /// <summary>Tells the topmost element that waits for it that the player wants to go back.</summary>
    public void GoBack() => Call<IBackHandler>(FindBackHandler(), mouse, static (handler, _) => handler.OnBack());

    /// <summary>Tells the same one that the player agrees, or the screen to which its close button belongs.</summary>
    public void Confirm() => Call<IConfirmHandler>(NearestWith<IConfirmHandler>(FindBackHandler()), mouse, static (handler, _) => handler.OnConfirm());

    public SceneObject? Find(Vector2 point)
    {
        ReadOnlySpan<Canvas> canvases = world.Canvases.All;
        for (int i = canvases.Length - 1; i >= 0; i--)
        {
            Matrix3x2 corner = Matrix3x2.CreateScale(canvases[i].PixelsPerUnit);
            if (Find(canvases[i].Owner, point, corner, 1, true) is { } found)
                return found;
        }

        return null;
    }

    void Step(in Touch touch)
    {
        PointerData pointer = PointerOf(touch.Finger);
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                MoveTo(pointer, touch.Position);
                Press(pointer);
                break;
            case TouchPhase.Moved:
                MoveTo(pointer, touch.Position);
                Drag(pointer);
                break;
            case TouchPhase.Stationary:
                MoveTo(pointer, touch.Position);
                break;
            default:
                if (touch.Phase == TouchPhase.Canceled)
                    pointer.ClickTarget = null;
                Release(pointer);
                if (touch.Finger != Touch.Mouse)
                {
                    Leave(pointer);
                    pointers.Remove(pointer);
                }

                break;
        }
    }

    void Press(PointerData pointer)
    {
        pointer.PressPosition = pointer.Position;
        pointer.IsDragging = false;
        SceneObject? over = pointer.Over;
        if (world.Canvases.FocusedField is { } field && !IsInside(over, field.Owner))
            field.Unfocus();
        pointer.DownTarget = NearestWith<IPointerDown>(over);
        pointer.ClickTarget = NearestWith<IPointerClick>(over);
        pointer.DragTarget = NearestWith<IDrag>(over);
        Call<IPointerDown>(pointer.DownTarget, pointer, static (handler, data) => handler.OnPointerDown(data));
    }

    void Drag(PointerData pointer)
    {
        if (!IsReachable(pointer.DragTarget))
            return;
        if (!pointer.IsDragging)
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < DragDistance * world.Drawing.Height)
                return;
            pointer.IsDragging = true;
            if (pointer.ClickTarget != pointer.DragTarget)
                pointer.ClickTarget = null;
            Call<IBeginDrag>(pointer.DragTarget, pointer, static (handler, data) => handler.OnBeginDrag(data));
        }

        Call<IDrag>(pointer.DragTarget, pointer, static (handler, data) => handler.OnDrag(data));
    }

    void Release(PointerData pointer)
    {
        SceneObject? clicked = pointer.ClickTarget;
        SceneObject? dragged = pointer.IsDragging ? pointer.DragTarget : null;
        Call<IPointerUp>(pointer.DownTarget, pointer, static (handler, data) => handler.OnPointerUp(data));
        if (clicked != null && NearestWith<IPointerClick>(pointer.Over) == clicked)
            Call<IPointerClick>(clicked, pointer, static (handler, data) => handler.OnPointerClick(data));
        Call<IEndDrag>(dragged, pointer, static (handler, data) => handler.OnEndDrag(data));
        pointer.DownTarget = pointer.ClickTarget = pointer.DragTarget = null;
        pointer.IsDragging = false;
    }

    void MoveTo(PointerData pointer, Vector2 position)
    {
        pointer.Motion = position - pointer.Position;
        pointer.Position = position;
        int changes = world.Canvases.Changes;
        if (pointer.Motion == default && pointer.SeenChanges == changes)
            return;
        pointer.SeenChanges = changes;
        Hover(pointer, Find(position));
    }

    void Leave(PointerData pointer)
    {
        pointer.SeenChanges = -1;
        Hover(pointer, null);
    }

    /// <summary>Enter and exit calls for every object whose inside the pointer reached or left.</summary>
    void Hover(PointerData pointer, SceneObject? over)
    {
        SceneObject? before = pointer.Over;
        if (before == over)
            return;
        pointer.Over = over;
        for (SceneObject? item = before; item != null; item = item.Parent)
        {
            if (!IsInside(over, item))
                Call<IPointerExit>(item, pointer, static (handler, data) => handler.OnPointerExit(data));
        }

        for (SceneObject? item = over; item != null; item = item.Parent)
        {
            if (!IsInside(before, item))
                Call<IPointerEnter>(item, pointer, static (handler, data) => handler.OnPointerEnter(data));
        }
    }

    PointerData PointerOf(int finger)
    {
        if (finger == Touch.Mouse)
            return mouse;
        foreach (PointerData pointer in pointers)
        {
            if (pointer.Finger == finger)
                return pointer;
        }

        var fresh = new PointerData(finger);
        pointers.Add(fresh);
        return fresh;
    }

    static bool IsPressed(PointerData pointer) => pointer.DownTarget != null || pointer.ClickTarget != null || pointer.DragTarget != null;

    static bool IsReachable(SceneObject? item) => item.Exists() && item.ActiveInHierarchy;

    static bool IsInside(SceneObject? item, SceneObject outer)
    {
        while (item != null && item != outer)
            item = item.Parent;
        return item != null;
    }

    static SceneObject? NearestWith<T>(SceneObject? item)
    {
        while (item != null && !HasRunning<T>(item))
            item = item.Parent;
        return item;
    }

    static bool HasRunning<T>(SceneObject item)
    {
        foreach (Component component in item.Components)
        {
            if (component is T && component.IsRunning)
                return true;
        }

        return false;
    }

    void Call<T>(SceneObject? target, PointerData pointer, Action<T, PointerData> call)
        where T : class
    {
        // A handler may add or remove components, or destroy its object.
        for (int i = 0; IsReachable(target) && i < target!.Components.Length; i++)
        {
            Component component = target.Components[i];
            if (component is not T handler || !component.IsRunning)
                continue;
            try
            {
                call(handler, pointer);
            }
            catch (Exception e)
            {
                component.Report(typeof(T).Name, e);
            }
        }
    }

    static SceneObject? Find(SceneObject item, Vector2 point, Matrix3x2 corner, float alpha, bool open)
    {
        if (!item.Active || item.IsDestroyed)
            return null;
        Matrix3x2 inside = corner;
        bool isHit = false;
        bool showsChildren = true;
        if (item.Rectangle is { } rectangle)
        {
            rectangle.Resolve();
            Matrix3x2 pivot = rectangle.PivotToParent * corner;
            if (!Matrix3x2.Invert(pivot, out Matrix3x2 inverse))
                return null;
            inside = Matrix3x2.CreateTranslation(-rectangle.Pivot * rectangle.Size) * pivot;
            bool contains = rectangle.Area.Contains(Vector2.Transform(point, inverse));
            foreach (Component component in item.Components)
            {
                switch (component)
                {
                    case CanvasGroup { Enabled: true } group:
                        alpha = group.AlphaBelow(alpha);
                        open = group.TakesPointer && (open || group.IgnoresParentGroup);
                        break;
                    case Graphic { Enabled: true, TakesPointer: true, IsDestroyed: false }:
                        isHit |= contains;
                        break;
                }

                if (component is IMask && component.Enabled)
                    showsChildren = contains;
            }
        }

        if (showsChildren)
        {
            ReadOnlySpan<SceneObject> children = item.Children;
            for (int i = children.Length - 1; i >= 0; i--)
            {
                if (Find(children[i], point, inside, alpha, open) is { } found)
                    return found;
            }
        }

        return isHit && alpha > 0 && open ? item : null;
    }

    SceneObject? FindBackHandler()
    {
        ReadOnlySpan<Canvas> canvases = world.Canvases.All;
        for (int i = canvases.Length - 1; i >= 0; i--)
        {
            if (FindBackHandler(canvases[i].Owner, 1) is { } found)
                return found;
        }

        return null;
    }

    static SceneObject? FindBackHandler(SceneObject item, float alpha)
    {
        if (!item.Active || item.IsDestroyed)
            return null;
        if (item.Get<CanvasGroup>() is { Enabled: true } group)
            alpha = group.AlphaBelow(alpha);
        ReadOnlySpan<SceneObject> children = item.Children;
        for (int i = children.Length - 1; i >= 0; i--)
        {
            if (FindBackHandler(children[i], alpha) is { } found)
                return found;
        }

        return alpha > 0 && HasRunning<IBackHandler>(item) ? item : null;
    }
}
