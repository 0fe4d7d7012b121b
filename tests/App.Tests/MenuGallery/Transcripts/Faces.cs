using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Transcripts;

/// <summary>Gives each player a face of one point, whose colour is its number: so one can tell whose it is, and waits for no disk.</summary>
sealed class Faces
{
    readonly List<string> drawn = [];

    public byte[] Draw(string face)
    {
        if (!drawn.Contains(face))
            drawn.Add(face);
        return new Picture(1, 1, [(byte)drawn.IndexOf(face), 0, 0, byte.MaxValue]).ToPng();
    }

    /// <summary>Null for the picture of somebody who has none.</summary>
    public string? Find(Texture picture) => picture is { Width: 1, Height: 1 } ? drawn[picture.Picture.Pixels[0]] : null;
}
