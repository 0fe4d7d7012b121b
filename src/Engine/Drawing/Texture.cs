namespace Quorvane.Engine;

/// <summary>
/// A picture that the renderer can draw. It can be made and measured without a window; the graphics memory is filled when
/// it is drawn for the first time, and again after <see cref="Replace"/>.
/// </summary>
public sealed class Texture(Picture picture) : EngineObject
{
    public int Width => Picture.Width;

    public int Height => Picture.Height;

    public Picture Picture { get; private set; } = picture;

    /// <summary>Part of the world: the quality settings may show it with fewer pixels.</summary>
    public bool IsScenery { get; init; }

    /// <summary>Counts the changes of the picture, for whoever keeps a copy in graphics memory.</summary>
    internal int Version { get; private set; } = 1;

    public void Replace(Picture newPicture)
    {
        Picture = newPicture;
        Version++;
    }
}
