using System.Collections.Immutable;
using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Something that an <see cref="Image"/> can show in any size and tint with its colour.</summary>
public abstract class Sprite
{
    /// <summary>The size in canvas units at which the sprite looks as it was made.</summary>
    public abstract Vector2 NativeSize { get; }

    internal abstract void Draw(Painter painter, Area area, Color color);

    public static implicit operator Sprite(Texture texture) => new PictureSprite(texture);
}

/// <summary>A picture, or a part of one. With a border its corners keep their size and the parts between are stretched.</summary>
/// <param name="texture">The whole picture.</param>
/// <param name="part">The part that is shown, in pixels from the lower left corner; by default all of it.</param>
/// <param name="border">In pixels of the picture.</param>
public sealed class PictureSprite(Texture texture, Area? part = null, Edges border = default) : Sprite
{
    public Texture Texture => texture;

    /// <summary>In pixels from the lower left corner of the texture.</summary>
    public Area Part => part ?? new Area(0, 0, texture.Width, texture.Height);

    public override Vector2 NativeSize => Part.Size;

    internal override void Draw(Painter painter, Area area, Color color)
    {
        Area from = Part;
        var pixels = new PixelArea(from.X, texture.Height - from.Top, from.Right, texture.Height - from.Y);
        painter.Sliced(area, new PictureSource(texture, 0, texture.Width, texture.Height), pixels, border, painter.Scale, color);
    }
}

/// <summary>A rectangle with round corners: filled, as an outline, or as a soft shadow. Sharp at every size.</summary>
/// <param name="radius">In canvas units; it is limited to half of the shorter side, which makes circles and pills.</param>
/// <param name="outline">Width of the line, or 0 for a filled shape.</param>
/// <param name="blur">How far a shadow reaches outwards, or 0 for a sharp edge.</param>
public sealed class RoundedShape(float radius, float outline = 0, float blur = 0) : Sprite
{
    public float Radius { get; } = radius;

    public float Outline { get; } = outline;

    public float Blur { get; } = blur;

    /// <summary>A circle in a square element, a pill in a longer one.</summary>
    public static RoundedShape Pill { get; } = new(10000);

    public override Vector2 NativeSize => new(Radius * 2);

    internal override void Draw(Painter painter, Area area, Color color) => painter.Rounded(area, Radius, Outline, Blur, color);
}

/// <summary>A drawing of lines on a grid of 24 × 24, in the path notation of vector graphics (y down). Sharp at every size.</summary>
/// <param name="path">The lines, see <see cref="VectorPath.Parse"/>.</param>
/// <param name="stroke">Width of the pen on the grid; 0 fills the path.</param>
public sealed class Icon(string path, float stroke = 0) : Sprite
{
    public const float Grid = 24;

    public string Path { get; } = path;

    public float Stroke { get; } = stroke;

    public override Vector2 NativeSize => new(Grid);

    internal override void Draw(Painter painter, Area area, Color color) => painter.Icon(this, area, color);
}

/// <summary>Icons on one another, such as a mark with a rim. Unlike a picture they are sharp at every size and join the draw call of all other shapes.</summary>
/// <param name="layers">The lowest first. Without a colour, a layer takes that of the image.</param>
public sealed class LayeredIcon(params ImmutableArray<(Icon Icon, Color? Color)> layers) : Sprite
{
    public override Vector2 NativeSize => new(Icon.Grid);

    internal override void Draw(Painter painter, Area area, Color color)
    {
        foreach (var (icon, own) in layers)
            painter.Icon(icon, area, own?.Faded(color.A / 255f) ?? color);
    }
}
