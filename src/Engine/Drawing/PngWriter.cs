using System.Buffers.Binary;
using System.IO.Compression;

namespace Quorvane.Engine;

/// <summary>Writes pictures as PNG with four bytes a pixel.</summary>
static class PngWriter
{
    [SharedByWorlds("A table of remainders.")]
    static readonly uint[] Remainders = MakeRemainders();

    public static byte[] Write(Picture picture)
    {
        using var file = new MemoryStream();
        file.Write([0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10]);

        Span<byte> header = stackalloc byte[13];
        header.Clear();
        BinaryPrimitives.WriteInt32BigEndian(header, picture.Width);
        BinaryPrimitives.WriteInt32BigEndian(header[4..], picture.Height);
        header[8] = 8;   // bits a channel
        header[9] = 6;   // colour with alpha
        AddChunk(file, "IHDR"u8, header);
        AddChunk(file, "IDAT"u8, Pack(picture));
        AddChunk(file, "IEND"u8, []);
        return file.ToArray();
    }

    static ReadOnlySpan<byte> Pack(Picture picture)
    {
        var packed = new MemoryStream();
        using (var packer = new ZLibStream(packed, CompressionLevel.Optimal, leaveOpen: true))
        {
            // Neighbours are alike: the difference from the pixel to the left packs better than the pixel.
            int length = picture.Width * 4;
            byte[] row = new byte[length + 1];
            row[0] = 1;
            for (int y = 0; y < picture.Height; y++)
            {
                ReadOnlySpan<byte> pixels = picture.Pixels.AsSpan(y * length, length);
                pixels[..4].CopyTo(row.AsSpan(1));
                for (int i = 4; i < length; i++)
                    row[i + 1] = (byte)(pixels[i] - pixels[i - 4]);
                packer.Write(row);
            }
        }

        return packed.GetBuffer().AsSpan(0, (int)packed.Length);
    }

    static void AddChunk(MemoryStream file, ReadOnlySpan<byte> kind, ReadOnlySpan<byte> content)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, content.Length);
        file.Write(number);
        file.Write(kind);
        file.Write(content);
        BinaryPrimitives.WriteUInt32BigEndian(number, ~AddToSum(AddToSum(~0u, kind), content));
        file.Write(number);
    }

    static uint AddToSum(uint sum, ReadOnlySpan<byte> bytes)
    {
        foreach (byte next in bytes)
            sum = Remainders[(byte)(sum ^ next)] ^ (sum >> 8);
        return sum;
    }

    static uint[] MakeRemainders()
    {
        var remainders = new uint[256];
        for (uint i = 0; i < 256; i++)
        {
            uint rest = i;
            for (int bit = 0; bit < 8; bit++)
                rest = (rest & 1) != 0 ? 0xEDB88320 ^ (rest >> 1) : rest >> 1;
            remainders[i] = rest;
        }

        return remainders;
    }
}
