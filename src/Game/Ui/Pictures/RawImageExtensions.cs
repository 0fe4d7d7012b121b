using Quorvane.Engine;

namespace Quorvane.Zandrove;

public static class RawImageExtensions
{
    /// <summary>Windows have many shapes: the picture covers its element, keeps its own shape, and loses what is too much.</summary>
    public static void CutToFit(this RawImage image)
    {
        if (image.Texture is not { } picture || image.Rectangle.Height == 0)
            return;
        float shown = image.Rectangle.Width / image.Rectangle.Height * picture.Height / picture.Width;
        (float width, float height) = shown < 1 ? (shown, 1f) : (1f, 1 / shown);
        image.Part = new Area((1 - width) / 2, (1 - height) / 2, width, height);
    }
}
