namespace Quorvane.Engine;

/// <summary>Shows a texture, or a part of it, stretched over the element: avatars, maps, camera pictures.</summary>
public class RawImage : Graphic
{
    Texture? texture;
    Area part = new(0, 0, 1, 1);

    /// <summary>Without one the element is a plain area of its colour.</summary>
    public Texture? Texture
    {
        get => texture;
        set => SetSized(ref texture, value);
    }

    /// <summary>The part that is shown, as parts of the texture's size from its lower left corner.</summary>
    public Area Part
    {
        get => part;
        set => Set(ref part, value);
    }

    internal override float Measure(int axis) => texture == null ? 0 : axis == 0 ? texture.Width : texture.Height;

    protected internal override void Paint(Painter painter)
    {
        if (texture.Exists())
            painter.Picture(texture, Rectangle.Area, part, ShownColor);
        else
            painter.Fill(Rectangle.Area, ShownColor);
    }
}
