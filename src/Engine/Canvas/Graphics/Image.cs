using System.Numerics;

namespace Quorvane.Engine;

public enum FillMode
{
    /// <summary>All of the image is shown.</summary>
    None,
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,

    /// <summary>Like the hand of a clock, starting at the top.</summary>
    Clockwise,
    CounterClockwise,
}

/// <summary>Shows a sprite, or a plain area of its colour. Can show only a part of itself as a bar or a clock does.</summary>
public class Image : Graphic
{
    Sprite? sprite;
    FillMode fill;
    float fillAmount = 1;
    bool keepProportions;

    public Sprite? Sprite
    {
        get => sprite;
        set => SetSized(ref sprite, value);
    }

    public FillMode Fill
    {
        get => fill;
        set => Set(ref fill, value);
    }

    /// <summary>From 0 to 1; how much is shown when <see cref="Fill"/> is set.</summary>
    public float FillAmount
    {
        get => fillAmount;
        set => Set(ref fillAmount, Math.Clamp(value, 0, 1));
    }

    /// <summary>Fits the sprite into the rectangle instead of stretching it.</summary>
    public bool KeepProportions
    {
        get => keepProportions;
        set => Set(ref keepProportions, value);
    }

    internal override float Measure(int axis) => sprite?.NativeSize[axis] ?? 0;

    protected internal override void Paint(Painter painter)
    {
        Area area = Rectangle.Area;
        if (keepProportions && sprite != null)
            area = Fit(area, sprite.NativeSize);
        if (fill == FillMode.None || fillAmount == 1)
        {
            Show(painter, area);
            return;
        }

        if (fillAmount == 0)
            return;
        switch (fill)
        {
            case FillMode.FromLeft: painter.Cut(new Vector2(area.X + (area.Width * fillAmount), area.Y), -Vector2.UnitX); break;
            case FillMode.FromRight: painter.Cut(new Vector2(area.Right - (area.Width * fillAmount), area.Y), Vector2.UnitX); break;
            case FillMode.FromBottom: painter.Cut(new Vector2(area.X, area.Y + (area.Height * fillAmount)), -Vector2.UnitY); break;
            case FillMode.FromTop: painter.Cut(new Vector2(area.X, area.Top - (area.Height * fillAmount)), Vector2.UnitY); break;
            default: ShowClock(painter, area); return;
        }

        Show(painter, area);
        painter.EndCut();
    }

    static Area Fit(Area area, Vector2 size)
    {
        float scale = MathF.Min(area.Width / size.X, area.Height / size.Y);
        return new Area(area.Center.X - (size.X * scale / 2), area.Center.Y - (size.Y * scale / 2), size.X * scale, size.Y * scale);
    }

    void Show(Painter painter, Area area)
    {
        if (sprite != null)
            painter.Draw(sprite, area, ShownColor);
        else
            painter.Fill(area, ShownColor);
    }

    /// <summary>Up to half a turn lies between two straight cuts; more takes two pieces, which meet without a seam.</summary>
    void ShowClock(Painter painter, Area area)
    {
        float sign = fill == FillMode.Clockwise ? 1 : -1;
        float angle = fillAmount * MathF.Tau;
        bool isOne = angle <= MathF.PI;
        ShowWedge(0, isOne ? angle : angle / 2, true, isOne);
        if (!isOne)
            ShowWedge(angle / 2, angle, false, true);

        void ShowWedge(float from, float to, bool isStart, bool isEnd)
        {
            painter.Cut(area.Center, new Vector2(MathF.Cos(from) * sign, -MathF.Sin(from)), isStart);
            painter.Cut(area.Center, new Vector2(-MathF.Cos(to) * sign, MathF.Sin(to)), isEnd);
            Show(painter, area);
            painter.EndCut();
        }
    }
}
