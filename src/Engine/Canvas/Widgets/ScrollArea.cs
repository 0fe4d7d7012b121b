using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Shows a part of a larger content, which the player moves by dragging, throwing or with the wheel.</summary>
public class ScrollArea : CanvasElement, IMask, IBeginDrag, IEndDrag, IWheel, IAnimated
{
    const float WheelStep = 72;

    /// <summary>Part of the speed that is left after a second of rolling out.</summary>
    const float Slowing = 0.04f;

    Rectangle? content;
    Vector2 speed;
    Vector2 wheelLeft;
    Vector2 shownPosition = new(float.NaN);   // nobody was told of a position yet
    Vector2 shownSize;
    bool isHeld;

    /// <summary>Raised for every change of the position: across (0 is left) and up (1 is the top).</summary>
    public event Action<Vector2>? Changed;

    /// <summary>What is moved: a child, larger than this area.</summary>
    public Rectangle? Content
    {
        get => content;
        set
        {
            content = value;
            MarkChanged();
        }
    }

    public bool Horizontal { get; set; }

    public bool Vertical { get; set; } = true;

    /// <summary>A handle that shows the visible part, stretched along its parent. It hides when everything is visible.</summary>
    public Rectangle? Bar { get; set; }

    /// <summary>1 is the top, 0 the bottom. Content that fits is at the top.</summary>
    [NotCloned]
    public float VerticalPosition
    {
        get => Hidden.Y <= 0 ? 1 : 1 - (Offset.Y / Hidden.Y);
        set => MoveTo(Offset with { Y = (1 - Math.Clamp(value, 0, 1)) * MathF.Max(0, Hidden.Y) });
    }

    /// <summary>0 is the left end, 1 the right.</summary>
    [NotCloned]
    public float HorizontalPosition
    {
        get => Hidden.X <= 0 ? 0 : Offset.X / Hidden.X;
        set => MoveTo(Offset with { X = Math.Clamp(value, 0, 1) * MathF.Max(0, Hidden.X) });
    }

    /// <summary>How much of the content doesn't fit.</summary>
    Vector2 Hidden => content == null ? default : content.Size - Rectangle.Size;

    /// <summary>How far the content was moved, from its upper left corner: right and down are positive.</summary>
    Vector2 Offset => content == null ? default
        : new Vector2(-content.Place.X, content.Place.Y + content.Height - Rectangle.Height);

    public void OnBeginDrag(PointerData pointer)
    {
        isHeld = true;
        speed = wheelLeft = default;
    }

    public void OnDrag(PointerData pointer)
    {
        Vector2 motion = ToUnits(pointer.Motion);
        float frame = MathF.Max(World.Clock.RealFrameTime, 0.001f);
        speed = Vector2.Lerp(speed, motion / frame, 0.5f);
        Scroll(motion);
    }

    public void OnEndDrag(PointerData pointer)
    {
        isHeld = false;
        World.Canvases.Run(this);
    }

    public void OnWheel(PointerData pointer)
    {
        speed = default;
        wheelLeft -= pointer.Wheel * WheelStep;
        World.Canvases.Run(this);
    }

    /// <summary>Follows contents that grew, shrank or were moved by others.</summary>
    public override void LateUpdate(float seconds)
    {
        if (content == null)
            return;
        MoveTo(Offset);
        Vector2 position = new(HorizontalPosition, VerticalPosition);
        if (shownSize != content.Size || shownPosition != position)
            Show(position);
    }

    bool IAnimated.Animate(float seconds)
    {
        if (isHeld || !IsRunning)
            return false;
        if (wheelLeft != default)
        {
            Vector2 step = wheelLeft.Length() < 0.5f ? wheelLeft : wheelLeft * MathF.Min(1, seconds * 16);
            wheelLeft -= step;
            Scroll(step);
            return true;
        }

        speed *= MathF.Pow(Slowing, seconds);
        if (speed.Length() < 8)
            return false;
        Scroll(speed * seconds);
        return true;
    }

    /// <summary>Moves the content by canvas units.</summary>
    void Scroll(Vector2 way) => MoveTo(Offset + new Vector2(Horizontal ? -way.X : 0, Vertical ? way.Y : 0));

    void MoveTo(Vector2 offset)
    {
        if (content == null)
            return;
        offset = Vector2.Clamp(offset, default, Vector2.Max(default, Hidden));
        Vector2 way = offset - Offset;
        if (!Horizontal)
            way.X = 0;
        if (!Vertical)
            way.Y = 0;
        if (MathF.Abs(way.X) + MathF.Abs(way.Y) < 0.001f)
            return;
        content.Position += new Vector2(-way.X, way.Y);
        Show(new Vector2(HorizontalPosition, VerticalPosition));
    }

    void Show(Vector2 position)
    {
        bool isMoved = position != shownPosition;
        shownPosition = position;
        shownSize = content!.Size;
        if (Bar != null)
        {
            float part = Math.Clamp(Rectangle.Height / MathF.Max(1, shownSize.Y), 0.08f, 1);
            float bottom = (1 - part) * position.Y;
            Bar.AnchorMin = new Vector2(Bar.AnchorMin.X, bottom);
            Bar.AnchorMax = new Vector2(Bar.AnchorMax.X, bottom + part);
            Bar.Owner.Active = Hidden.Y > 0.5f;
        }

        if (isMoved)
            Changed?.Invoke(position);
    }

    Vector2 ToUnits(Vector2 pixels) => pixels / (Rectangle.Canvas?.PixelsPerUnit ?? 1);
}
