/*
 * Loads and saves pictures through Raylib, whose images lie in unmanaged memory. Reading copies
 * their pixels into a Picture; writing lends the Picture's own array for the length of the call.
 */
using Raylib_cs;
using PixelImage = Raylib_cs.Image;

namespace Quorvane.Engine;

/// <summary>Reads and writes picture files of the game's own.</summary>
public static unsafe class PictureFile
{
    public static Picture Read(string file)
    {
        PixelImage image = Raylib.LoadImage(file);
        if (image.Data == null)
            throw new InvalidDataException($"{file} can't be read as a picture.");
        // Whatever layout the file had becomes four bytes a pixel, which the length of the copy
        // below counts on.
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        var pixels = new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * 4).ToArray();
        var picture = new Picture(image.Width, image.Height, pixels);
        Raylib.UnloadImage(image);
        return picture;
    }

    public static void Write(Picture picture, string file)
    {
        // Pinned, so that the garbage collector can't move the array while native code reads it.
        fixed (byte* pixels = picture.Pixels)
        {
            var image = new PixelImage
            {
                Data = pixels, Width = picture.Width, Height = picture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8,
            };
            if (!Raylib.ExportImage(image, file))
                throw new IOException($"{file} could not be written.");
        }
    }
}
