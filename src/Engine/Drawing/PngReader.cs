/*
 * Turns the bytes of a PNG file into a Picture with four bytes a pixel. Read walks the chunks,
 * keeps palette and transparency as slices of the file, and joins the packed data before it
 * unpacks that as a stream. ReadPass then takes row after row from the stream, has its filter
 * undone and spreads it over the pixels, once for a plain picture and seven times for an
 * interlaced one. The header's width, depth and colour set the length of each row, so nothing is
 * unpacked before they are known.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Runtime.CompilerServices;

namespace Quorvane.Engine;

/// <summary>
/// Decodes PNG pictures of every kind. It unpacks no more than the picture's size allows: a few bytes of a stranger must
/// not fill the memory. Throws an <see cref="InvalidDataException"/> if the file is damaged.
/// </summary>
ref struct PngReader
{
    const int HeadLength = 8;

    /// <summary>
    /// A slice of the file, not a copy, which is why this has to be a ref struct.
    /// </summary>
    ReadOnlySpan<byte> palette;
    ReadOnlySpan<byte> transparency;
    int width;
    int height;
    int depth;
    PngColour colour;
    bool isInterlaced;

    /// <summary>
    /// The bits match the header's colour byte, which is simply cast: 3 is a palette of colours, 6
    /// is colour with alpha.
    /// </summary>
    [Flags]
    enum PngColour
    {
        Grey = 0,
        Palette = 1,
        Colour = 2,
        Alpha = 4,
    }

    /// <summary>Columns and rows of the seven passes in which an interlaced picture comes: first and step.</summary>
    static ReadOnlySpan<byte> Passes =>
    [
        0, 8, 0, 8,
        4, 8, 0, 8,
        0, 4, 4, 8,
        2, 4, 0, 4,
        0, 2, 2, 4,
        1, 2, 0, 2,
        0, 1, 1, 2,
    ];

    /// <summary>
    /// A pixel with a palette has one channel, its index, although its Colour bit is set.
    /// </summary>
    readonly int Channels => colour switch
    {
        PngColour.Colour => 3,
        PngColour.Colour | PngColour.Alpha => 4,
        PngColour.Alpha => 2,
        _ => 1,
    };

    /// <summary>
    /// Takes a new reader for each file: ReadHeader throws if a width is already there.
    /// </summary>
    public Picture Read(ReadOnlySpan<byte> file)
    {
        using var packed = new MemoryStream(file.Length);
        int at = HeadLength;
        // Each chunk has 12 bytes around its content: length, kind and a checksum, which is
        // skipped.
        while (at + 12 <= file.Length)
        {
            uint length = BinaryPrimitives.ReadUInt32BigEndian(file[at..]);
            // Compared before the cast to int, so a huge length can't turn negative.
            if (length > file.Length - at - 12)
                throw new InvalidDataException("the file is cut off");
            ReadOnlySpan<byte> kind = file.Slice(at + 4, 4);
            ReadOnlySpan<byte> content = file.Slice(at + 8, (int)length);
            if (kind.SequenceEqual("IHDR"u8))
                ReadHeader(content);
            else if (kind.SequenceEqual("PLTE"u8))
                palette = content;
            else if (kind.SequenceEqual("tRNS"u8))
                transparency = content;
            else if (kind.SequenceEqual("IDAT"u8))
                packed.Write(content);
            else if (kind.SequenceEqual("IEND"u8))
                break;
            at += 12 + (int)length;
        }

        if (width == 0)
            throw new InvalidDataException("it has no header");
        if (colour.HasFlag(PngColour.Palette) && palette.IsEmpty)
            throw new InvalidDataException("it has no palette");

        // The chunks' contents form one zlib stream, which may be split anywhere, so it is
        // unpacked after all are joined.
        packed.Position = 0;
        using var unpacked = new ZLibStream(packed, CompressionMode.Decompress);
        var picture = new Picture(width, height);
        if (!isInterlaced)
        {
            ReadPass(unpacked, picture, 0, 1, 0, 1);
            return picture;
        }

        // The passes follow each other in the same stream, so they must be read in this order. The
        // first fills columns and rows 0, 8, 16 and so on.
        for (int pass = 0; pass < Passes.Length; pass += 4)
            ReadPass(unpacked, picture, Passes[pass], Passes[pass + 1], Passes[pass + 2], Passes[pass + 3]);
        return picture;
    }

    void ReadHeader(ReadOnlySpan<byte> header)
    {
        // A width that is already set means a second header.
        if (header.Length < 13 || width != 0)
            throw new InvalidDataException("its header is wrong");
        width = BinaryPrimitives.ReadInt32BigEndian(header);
        height = BinaryPrimitives.ReadInt32BigEndian(header[4..]);
        depth = header[8];
        colour = (PngColour)header[9];
        isInterlaced = header[12] == 1;

        bool isKnown = (colour, depth) switch
        {
            (PngColour.Grey, 1 or 2 or 4 or 8 or 16) => true,
            (PngColour.Palette | PngColour.Colour, 1 or 2 or 4 or 8) => true,
            (PngColour.Colour or PngColour.Alpha or (PngColour.Colour | PngColour.Alpha), 8 or 16) => true,
            _ => false,
        };
        if (!isKnown || header[10] != 0 || header[11] != 0 || header[12] > 1)
            throw new InvalidDataException("its header names an unknown kind");
    }

    readonly void ReadPass(Stream unpacked, Picture picture, int firstX, int stepX, int firstY, int stepY)
    {
        // Rounded up. With first 4 and step 8, a picture 5 wide has (5 - 4 + 7) / 8 = 1 column;
        // one 4 wide has none, and then the stream holds no rows for this pass.
        int columns = (width - firstX + stepX - 1) / stepX;
        if (columns <= 0)
            return;

        // Rows are filled up to whole bytes: 10 pixels of one bit take 2.
        int rowLength = ((columns * Channels * depth) + 7) / 8;
        // How far back the filters look for the left neighbour, in bytes; at least 1 where several
        // pixels share a byte.
        int pixelLength = Math.Max(Channels * depth / 8, 1);
        byte[] row = new byte[rowLength];
        // Zeros stand above the first row of each pass.
        byte[] above = new byte[rowLength];
        // Such rows already have the picture's layout and are copied whole. That includes the last
        // interlaced pass, which has every column.
        bool isStoredAsNeeded = colour == (PngColour.Colour | PngColour.Alpha) && depth == 8 && stepX == 1;
        for (int y = firstY; y < height; y += stepY)
        {
            int filter = unpacked.ReadByte();
            unpacked.ReadExactly(row);
            Restore(filter, row, above, pixelLength);
            if (isStoredAsNeeded)
                row.CopyTo(picture.Pixels.AsSpan(y * width * 4));
            for (int column = 0; column < columns && !isStoredAsNeeded; column++)
                WritePixel(row, column, picture.Pixels.AsSpan(((y * width) + firstX + (column * stepX)) * 4, 4));
            (row, above) = (above, row);
        }
    }

    /// <summary>
    /// Each row is stored as its difference from a guess, made of the bytes to the left and above. A level's light has
    /// sixteen million of them, which must not wait for the compiler's second look.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Restore(int filter, Span<byte> row, ReadOnlySpan<byte> above, int pixelLength)
    {
        if (filter is < 0 or > 4)
            throw new InvalidDataException("a row is damaged");
        // From left to right and in place, because the left neighbour must already be restored.
        // Sums wrap at 256: 250 + 10 gives 4.
        for (int i = 0; i < row.Length; i++)
        {
            int left = i >= pixelLength ? row[i - pixelLength] : 0;
            int up = above[i];
            row[i] += (byte)(filter switch
            {
                0 => 0,
                1 => left,
                2 => up,
                3 => (left + up) / 2,
                _ => Nearest(left, up, i >= pixelLength ? above[i - pixelLength] : 0),
            });
        }
    }

    /// <summary>
    /// Picks the neighbour closest to left + up - corner. For 10, 20 and 12 the guess is 18, so up
    /// wins with a distance of 2. On a tie left goes before up, and up before corner; another order
    /// would decode wrong colours.
    /// </summary>
    static int Nearest(int left, int up, int corner)
    {
        int guess = left + up - corner;
        int toLeft = Math.Abs(guess - left);
        int toUp = Math.Abs(guess - up);
        int toCorner = Math.Abs(guess - corner);
        if (toLeft <= toUp && toLeft <= toCorner)
            return left;
        return toUp <= toCorner ? up : corner;
    }

    readonly void WritePixel(ReadOnlySpan<byte> row, int column, Span<byte> pixel)
    {
        pixel[3] = 255;
        int first = column * Channels;
        if (colour.HasFlag(PngColour.Palette))
        {
            int index = Sample(row, first);
            if ((index * 3) + 3 > palette.Length)
                throw new InvalidDataException("a colour is missing in its palette");
            palette.Slice(index * 3, 3).CopyTo(pixel);
            // The list may be shorter than the palette; later colours stay opaque.
            if (index < transparency.Length)
                pixel[3] = transparency[index];
            return;
        }

        bool hasColour = colour.HasFlag(PngColour.Colour);
        // Grey has one sample, which is repeated for red, green and blue.
        for (int channel = 0; channel < 3; channel++)
            pixel[channel] = ToByte(Sample(row, first + (hasColour ? channel : 0)));
        if (colour.HasFlag(PngColour.Alpha))
            pixel[3] = ToByte(Sample(row, first + Channels - 1));
        else if (IsTransparent(row, first))
            pixel[3] = 0;
    }

    /// <summary>Without an alpha channel one colour may stand for "transparent".</summary>
    readonly bool IsTransparent(ReadOnlySpan<byte> row, int first)
    {
        if (transparency.Length < Channels * 2)
            return false;
        // Compares the samples as stored, before ToByte: two 16-bit colours that differ in their
        // low bytes alone must not be taken for the same.
        for (int channel = 0; channel < Channels; channel++)
        {
            if (Sample(row, first + channel) != BinaryPrimitives.ReadUInt16BigEndian(transparency[(channel * 2)..]))
                return false;
        }

        return true;
    }

    readonly int Sample(ReadOnlySpan<byte> row, int index)
    {
        if (depth == 8)
            return row[index];
        if (depth == 16)
            return BinaryPrimitives.ReadUInt16BigEndian(row[(index * 2)..]);
        // Small samples are packed from the highest bit down. With depth 2, index 1 starts at bit
        // 2, so the byte is shifted right by 8 - 2 - 2 = 4 and masked with 3.
        int bit = index * depth;
        return (row[bit / 8] >> (8 - depth - (bit % 8))) & ((1 << depth) - 1);
    }

    /// <summary>
    /// Stretches small samples over the whole range: with depth 2, 2 becomes 2 * 255 / 3 = 170 and
    /// 3 becomes 255. Of 16 bits the upper 8 are kept.
    /// </summary>
    readonly byte ToByte(int sample) => depth switch
    {
        8 => (byte)sample,
        16 => (byte)(sample >> 8),
        _ => (byte)(sample * 255 / ((1 << depth) - 1)),
    };
}
