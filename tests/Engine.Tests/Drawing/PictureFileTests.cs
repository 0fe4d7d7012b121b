/*
 * Checks how pictures are written to PNG and JPEG, read back and resized. Gradient makes most of
 * the pictures, with red rising to the right and green rising downwards, so that shifted rows or
 * columns would show. Unfit input is made by spoiling a good file, or by setting a limit just
 * below what the file needs.
 */
using System.Buffers.Binary;
using Xunit;

namespace Quorvane.Engine.Tests;

public sealed class PictureFileTests
{
    static Picture Gradient(int width, int height)
    {
        var picture = new Picture(width, height);
        for (int i = 0; i < width * height; i++)
        {
            picture.Pixels[i * 4] = (byte)(i % width * 255 / width);
            picture.Pixels[(i * 4) + 1] = (byte)(i / width * 255 / height);
            picture.Pixels[(i * 4) + 3] = 255;
        }

        return picture;
    }

    [Fact]
    public void Pictures_survive_their_files()
    {
        Picture picture = Gradient(33, 20);
        // The only pixel here that isn't opaque: PNG must bring its alpha back exactly.
        picture.Pixels[3] = 100;
        Assert.True(Picture.TryDecode(picture.ToPng(), out Picture? fromPng, out _));
        Assert.Equal(picture.Pixels, fromPng.Pixels);

        Assert.True(Picture.TryDecode(Gradient(64, 48).ToJpeg(95), out Picture? fromJpeg, out _));
        Assert.Equal((64, 48), (fromJpeg.Width, fromJpeg.Height));
        // Red in column 32 is 32 * 255 / 64 = 127. JPEG loses a little, hence a range.
        Assert.InRange(fromJpeg.Pixels[((24 * 64) + 32) * 4], 120, 135);
    }

    [Fact]
    public void A_stranger_s_picture_is_refused_before_it_costs_memory()
    {
        byte[] bomb = Gradient(8, 8).ToPng();
        // In a PNG the width stands at byte 16 and the height at byte 20, highest byte first. At
        // four bytes a pixel, this tiny file now asks for 14.4 GB.
        BinaryPrimitives.WriteInt32BigEndian(bomb.AsSpan(16), 60_000);
        BinaryPrimitives.WriteInt32BigEndian(bomb.AsSpan(20), 60_000);
        Assert.False(Picture.TryDecode(bomb, out _, out string? problem));
        Assert.Contains("60000 × 60000", problem, StringComparison.Ordinal);

        byte[] photo = Gradient(100, 100).ToJpeg();
        // 100 × 100 are 10,000 pixels, one more than allowed here.
        Assert.False(Picture.TryDecode(photo, out _, out problem, mostPixels: 9_999));
        Assert.False(Picture.TryDecode(photo, out _, out problem, mostBytes: photo.Length - 1));
        Assert.False(Picture.TryDecode("GIF89a, a file of another kind"u8, out _, out problem));
        Assert.False(Picture.TryDecode([], out _, out problem));
    }

    [Fact]
    public void A_small_copy_keeps_the_average_colour()
    {
        var picture = new Picture(8, 8);
        for (int i = 0; i < 64; i++)
            picture.Pixels[(i * 4) + (i % 2 == 0 ? 0 : 2)] = picture.Pixels[(i * 4) + 3] = 200;
        picture.Pixels[0] = 255;
        picture.Pixels[3] = 0;   // transparent: its colour must not show
        Picture small = picture.Resized(2, 2);
        // Each small pixel stands for 4 × 4 large ones, half of them red and half blue at 200, so
        // both come to about 100.
        Assert.InRange(small.Pixels[12], 90, 110);
        Assert.InRange(small.Pixels[14], 90, 110);
        Assert.InRange(small.Pixels[0], 85, 110);
        Assert.Equal(255, Gradient(4, 4).Resized(9, 7).Pixels[3]);
    }
}
