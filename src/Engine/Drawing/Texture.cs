namespace Quorvane.Engine;

/// <summary>
/// A picture that the renderer can draw. It can be made and measured without a window; the graphics memory is filled when
/// it is drawn for the first time, and again after <see cref="Replace"/>.
/// </summary>
public sealed class Texture : EngineObject
{
    readonly Func<Picture>? readAgain;
    Picture? picture;

    public Texture(Picture picture)
    {
        this.picture = picture;
        Width = picture.Width;
        Height = picture.Height;
    }

    /// <summary>For large pictures that the game can read again: their pixels leave this process's memory once they are uploaded.</summary>
    internal Texture(Picture picture, Func<Picture> readAgain)
        : this(picture) => this.readAgain = readAgain;

    public int Width { get; private set; }

    public int Height { get; private set; }

    public Picture Picture => picture ??= readAgain!();

    /// <summary>Part of the world: the quality settings may show it with fewer pixels.</summary>
    public bool IsScenery { get; init; }

    /// <summary>Counts the changes of the picture, for whoever keeps a copy in graphics memory.</summary>
    internal int Version { get; private set; } = 1;

    /// <summary>The graphics memory holds a copy now.</summary>
    internal void ForgetPixels()
    {
        if (readAgain != null)
            picture = null;
    }

    public void Replace(Picture newPicture)
    {
        picture = newPicture;
        Width = newPicture.Width;
        Height = newPicture.Height;
        Version++;
    }
}
