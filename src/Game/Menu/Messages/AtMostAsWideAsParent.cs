using Quorvane.Engine;

namespace Quorvane.Zandrove.Friends;

/// <summary>Gives its element a width that a narrow screen cuts.</summary>
public sealed class AtMostAsWideAsParent : CanvasElement
{
    public float Width { get; set; }

    public override void LateUpdate(float seconds)
    {
        float width = MathF.Min(Width, Rectangle.Parent!.Width);
        if (Rectangle.Width != width)
            Rectangle.Width = width;
    }
}
