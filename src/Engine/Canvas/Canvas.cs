using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// The root of one layer of the interface. It covers the screen and measures it in units of its own, so that a screen
/// looks the same in every window: the reference size fits by height, by width, or in between.
/// </summary>
public sealed class Canvas : CanvasElement
{
    int order;
    Vector2 referenceSize = new(1280, 720);
    float matchHeight = 1;

    /// <summary>Canvases with a higher order lie above and get the pointer first.</summary>
    public new int Order
    {
        get => order;
        set
        {
            order = value;
            if (IsRunning)
                World.Canvases.Sort();
        }
    }

    /// <summary>The size for which the layout was made, in canvas units.</summary>
    public Vector2 ReferenceSize
    {
        get => referenceSize;
        set
        {
            referenceSize = value;
            if (IsAttached)
                Rectangle.MarkStale();
            MarkChanged();
        }
    }

    /// <summary>1 keeps the reference height, 0 the width; values between weigh both.</summary>
    public float MatchHeight
    {
        get => matchHeight;
        set
        {
            matchHeight = value;
            if (IsAttached)
                Rectangle.MarkStale();
            MarkChanged();
        }
    }

    /// <summary>Screen pixels in one canvas unit.</summary>
    public float PixelsPerUnit
    {
        get
        {
            float byWidth = World.Drawing.Width / referenceSize.X;
            float byHeight = World.Drawing.Height / referenceSize.Y;
            return byWidth * MathF.Pow(byHeight / byWidth, matchHeight);
        }
    }

    internal Vector2 SizeInUnits => new Vector2(World.Drawing.Width, World.Drawing.Height) / PixelsPerUnit;

    /// <summary>What was painted last; valid until something changes.</summary>
    internal DrawList Picture { get; } = new();

    internal bool IsChanged { get; private set; } = true;

    internal override void OnAttached() => Rectangle.SetCanvas(this);

    public override void OnEnabled()
    {
        base.OnEnabled();
        World.Canvases.Add(this);
    }

    public override void OnDisabled()
    {
        World.Canvases.Remove(this);
        base.OnDisabled();
    }

    internal new void MarkChanged()
    {
        IsChanged = true;
        if (IsAttached)
            World.Canvases.Changes++;
    }

    internal void Paint(Painter painter)
    {
        IsChanged = false;
        painter.Paint(this);
    }
}
