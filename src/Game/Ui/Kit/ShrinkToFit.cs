using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Kit;

/// <summary>Makes its element smaller where the screen is too narrow for it.</summary>
public sealed class ShrinkToFit(float width) : CanvasElement
{
    /// <summary>The room that the element needs at full size, in canvas units.</summary>
    public float Width { get; set; } = width;

    /// <summary>What stays free of it at any size, such as margins, in canvas units.</summary>
    public float Free { get; set; }

    /// <summary>1 where there is room enough.</summary>
    public float Scale => Math.Min(1, (Rectangle.Canvas!.Rectangle.Width - Free) / Width);

    public override void OnEnabled()
    {
        base.OnEnabled();
        Update(0);
    }

    public override void Update(float seconds) => Rectangle.Scale = new Vector2(Scale);
}
