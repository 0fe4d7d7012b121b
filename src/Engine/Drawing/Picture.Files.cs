using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;
using StbImageSharp;
using StbImageWriteSharp;

namespace Quorvane.Engine;

/// <summary>PNG and JPEG, the two formats that pictures travel in.</summary>
public sealed partial class Picture
{
    /// <summary>More than any picture of the game or of a player needs.</summary>
    public const int MostFileBytes = 16 << 20;

    public const int MostPixels = 8192 * 4096;

    /// <summary>Reads a file that belongs to the game. An <see cref="AssetException"/> tells what is wrong with it.</summary>
    public static Picture Read(string path) => TryDecode(File.ReadAllBytes(path), out Picture? picture, out string? problem)
        ? picture
        : throw new AssetException($"{path}: {problem}");

    /// <summary>
    /// Decodes a PNG or JPEG file, also one from a stranger: its size is checked before any memory is taken for its pixels.
    /// Otherwise the problem says why not.
    /// </summary>
    public static bool TryDecode(
        ReadOnlySpan<byte> file,
        [NotNullWhen(true)] out Picture? picture,
        [NotNullWhen(false)] out string? problem,
        int mostBytes = MostFileBytes,
        int mostPixels = MostPixels)
    {
        picture = null;
        if (file.Length > mostBytes)
        {
            problem = $"the file has {file.Length} bytes; {mostBytes} are allowed.";
            return false;
        }

        if (!TryReadSize(file, out int width, out int height))
        {
            problem = "this is neither a PNG nor a JPEG picture.";
            return false;
        }

        if (width <= 0 || height <= 0 || (long)width * height > mostPixels)
        {
            problem = $"the picture has {width} × {height} pixels; {mostPixels} in all are allowed.";
            return false;
        }

        try
        {
            picture = IsPng(file) ? new PngReader().Read(file) : ReadJpeg(file);
            problem = null;
            return true;
        }
        catch (Exception e)
        {
            problem = $"the picture is damaged ({e.Message}).";
            return false;
        }
    }

    /// <summary>Reads only the size out of a PNG or JPEG file's head.</summary>
    public static bool TryReadSize(ReadOnlySpan<byte> file, out int width, out int height) =>
        IsPng(file) ? TryReadPngSize(file, out width, out height) : TryReadJpegSize(file, out width, out height);

    public byte[] ToPng() => PngWriter.Write(this);

    /// <summary>Transparency is lost.</summary>
    /// <param name="quality">From 1 to 100.</param>
    public byte[] ToJpeg(int quality = 85)
    {
        using var file = new MemoryStream();
        new ImageWriter().WriteJpg(Pixels, Width, Height, StbImageWriteSharp.ColorComponents.RedGreenBlueAlpha, file, quality);
        return file.ToArray();
    }

    static bool IsPng(ReadOnlySpan<byte> file) => file.StartsWith((ReadOnlySpan<byte>)[0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10]);

    static Picture ReadJpeg(ReadOnlySpan<byte> file)
    {
        ImageResult result = ImageResult.FromMemory(file.ToArray(), StbImageSharp.ColorComponents.RedGreenBlueAlpha);
        return new Picture(result.Width, result.Height, result.Data);
    }

    static bool TryReadPngSize(ReadOnlySpan<byte> file, out int width, out int height)
    {
        (width, height) = (0, 0);
        if (file.Length < 24 || !file[12..16].SequenceEqual("IHDR"u8))
            return false;
        width = BinaryPrimitives.ReadInt32BigEndian(file[16..]);
        height = BinaryPrimitives.ReadInt32BigEndian(file[20..]);
        return true;
    }

    static bool TryReadJpegSize(ReadOnlySpan<byte> file, out int width, out int height)
    {
        (width, height) = (0, 0);
        if (!file.StartsWith((ReadOnlySpan<byte>)[0xFF, 0xD8]))
            return false;

        // Segments follow each other: a marker, their length, their content. One of those from C0 to CF holds the size.
        int at = 2;
        while (at + 9 <= file.Length && file[at] == 0xFF)
        {
            byte marker = file[at + 1];
            if (marker == 0xFF)
            {
                at++;   // filling
                continue;
            }

            if (marker is >= 0xC0 and <= 0xCF and not 0xC4 and not 0xC8 and not 0xCC)
            {
                height = BinaryPrimitives.ReadUInt16BigEndian(file[(at + 5)..]);
                width = BinaryPrimitives.ReadUInt16BigEndian(file[(at + 7)..]);
                return true;
            }

            at += 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(at + 2)..]);
        }

        return false;
    }
}
