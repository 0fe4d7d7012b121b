/*
 * Reads a TrueType file out of one byte array that stays in memory. The constructor finds the
 * tables, keeps their absolute offsets and fills the letter map; advances and outlines are read
 * from the bytes each time they are asked for. Glyph numbers from glyphCount upwards belong to the
 * fallback face, so Advance and AddOutline subtract glyphCount and pass them on. An outline goes
 * from AddOutline either to AddContours, which emits curves, or to AddParts, which calls
 * AddOutline again for each component.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// One weight of a typeface, read from a TrueType file: which glyph a letter has, how wide it is, and its outline. Letters that it
/// lacks come from another face, whose glyphs are numbered behind its own.
/// </summary>
sealed partial class FontFace
{
    /// <summary>
    /// Glyph only forces this for a letter that the face itself lacks, so the other file needn't be
    /// read before that.
    /// </summary>
    readonly Lazy<FontFace>? fallback;
    readonly byte[] file;
    /// <summary>
    /// Indexed by UTF-16 unit; 0 means that the face lacks the letter.
    /// </summary>
    readonly ushort[] glyphs = new ushort[char.MaxValue + 1];
    readonly ushort[] tabularDigits = new ushort[10];
    readonly int glyphCount;
    /// <summary>
    /// How many glyphs have an advance of their own. Those behind them share the last one, hence
    /// the Math.Min in Advance.
    /// </summary>
    readonly int wideMetrics;
    readonly int metrics;
    readonly int outlineIndex;
    readonly int outlines;
    readonly bool longIndex;

    public FontFace(byte[] file, Lazy<FontFace>? fallback = null)
    {
        this.file = file;
        this.fallback = fallback;
        int head = Table("head");
        int lines = Table("hhea");
        int os2 = Table("OS/2");
        UnitsPerEm = U16(head + 18);
        longIndex = U16(head + 50) != 0;
        Ascent = S16(lines + 4) / (float)UnitsPerEm;
        // The file measures downwards as negative; the sign is turned so that a descent below the
        // baseline is positive.
        Descent = -S16(lines + 6) / (float)UnitsPerEm;
        wideMetrics = U16(lines + 34);
        XHeight = S16(os2 + 86) / (float)UnitsPerEm;
        CapHeight = S16(os2 + 88) / (float)UnitsPerEm;
        glyphCount = U16(Table("maxp") + 4);
        metrics = Table("hmtx");
        outlineIndex = Table("loca");
        outlines = Table("glyf");
        // Has to come before Mark, Blank and ReadTabularDigits, which all read the glyphs array
        // that it fills.
        ReadLetters(Table("cmap"));
        Mark = glyphs['·'];
        Blank = glyphs[' '];
        // Table throws for a name that is absent, so these two are asked for first: a font without
        // them still loads.
        if (!HasTable("GPOS") || !HasTable("GSUB"))
            return;
        ReadPairs();
        ReadTabularDigits();
    }

    public int UnitsPerEm { get; }

    /// <summary>These four are parts of the font size.</summary>
    public float Ascent { get; }

    public float Descent { get; }

    public float XHeight { get; }

    public float CapHeight { get; }

    /// <summary>A quiet stand-in for what neither face has.</summary>
    public int Mark { get; }

    public int Blank { get; }

    /// <summary>The glyph of a letter, or 0 when neither face has one.</summary>
    public int Glyph(char letter)
    {
        if (glyphs[letter] != 0 || fallback == null)
            return glyphs[letter];
        // Only the other face's own letters are looked at, not its fallback. With 2000 glyphs
        // here, its glyph 35 becomes 2035.
        int other = fallback.Value.glyphs[letter];
        return other == 0 ? 0 : glyphCount + other;
    }

    /// <summary>It comes from the other face, whose heights are not those of this one.</summary>
    public bool IsForeign(int glyph) => fallback != null && glyph >= glyphCount;

    /// <summary>A digit that is as wide as every other, for numbers that change.</summary>
    public int TabularDigit(int digit) => tabularDigits[digit];

    /// <summary>How far the pen moves, as a part of the font size.</summary>
    public float Advance(int glyph) => IsForeign(glyph)
        ? fallback!.Value.Advance(glyph - glyphCount)
        : U16(metrics + (Math.Min(glyph, wideMetrics - 1) * 4)) / (float)UnitsPerEm;

    /// <summary>Adds a glyph's outline in font units, y up, to a path.</summary>
    public void AddOutline(int glyph, VectorPath path)
    {
        // The scale brings the other face's units to this one's: with 2048 here and 1000 there,
        // each coordinate is multiplied by 2.048.
        if (IsForeign(glyph))
            fallback!.Value.AddOutline(glyph - glyphCount, path, Matrix3x2.CreateScale(UnitsPerEm / (float)fallback.Value.UnitsPerEm), 0);
        else
            AddOutline(glyph, path, Matrix3x2.Identity, 0);
    }

    void AddOutline(int glyph, VectorPath path, Matrix3x2 matrix, int depth)
    {
        int start = OutlineAt(glyph);
        // A glyph without an outline, such as a space, begins where the next one does. The depth
        // limit ends the recursion if parts refer to each other in a circle.
        if (start == OutlineAt(glyph + 1) || depth > 6)
            return;
        int at = outlines + start;
        // A negative count marks a glyph made of parts. The 10 bytes skipped are this count and
        // the four bounds.
        int contours = S16(at);
        at += 10;
        if (contours >= 0)
            AddContours(at, contours, path, matrix);
        else
            AddParts(at, path, matrix, depth);
    }

    /// <summary>A glyph that is made of others, such as a letter with its accent.</summary>
    void AddParts(int at, VectorPath path, Matrix3x2 matrix, int depth)
    {
        const int wordOffsets = 1, offsetsAreDistances = 2, hasScale = 8, more = 0x20, hasTwoScales = 0x40, hasMatrix = 0x80;
        int flags;
        do
        {
            // The flags decide how long each record is, so every branch must move at past exactly
            // what it read, or the next part is misread.
            flags = U16(at);
            int part = U16(at + 2);
            at += 4;
            Vector2 offset;
            if ((flags & wordOffsets) != 0)
            {
                offset = new Vector2(S16(at), S16(at + 2));
                at += 4;
            }
            else
            {
                offset = new Vector2((sbyte)file[at], (sbyte)file[at + 1]);
                at += 2;
            }

            if ((flags & offsetsAreDistances) == 0)
                offset = default;
            Matrix3x2 own = Matrix3x2.Identity;
            if ((flags & hasScale) != 0)
            {
                own.M11 = own.M22 = Fraction(at);
                at += 2;
            }
            else if ((flags & hasTwoScales) != 0)
            {
                own.M11 = Fraction(at);
                own.M22 = Fraction(at + 2);
                at += 4;
            }
            else if ((flags & hasMatrix) != 0)
            {
                own = new Matrix3x2(Fraction(at), Fraction(at + 2), Fraction(at + 4), Fraction(at + 6), 0, 0);
                at += 8;
            }

            // Set after the scale, so the part's own scale doesn't act on its offset. In the
            // product below, own is applied first and the surrounding matrix second.
            own.Translation = offset;
            AddOutline(part, path, own * matrix, depth + 1);
        }
        while ((flags & more) != 0);
    }

    void AddContours(int at, int contours, VectorPath path, Matrix3x2 matrix)
    {
        const int onCurve = 1, shortX = 2, shortY = 4, repeat = 8, sameX = 16, sameY = 32;
        int ends = at;
        // The list holds each contour's last point, so the final entry plus one is the number of
        // points: ends 3 and 7 mean 8 points.
        int count = contours == 0 ? 0 : U16(ends + ((contours - 1) * 2)) + 1;
        at += contours * 2;
        // Steps over the glyph's instructions: a 16-bit length, then that many bytes.
        at += 2 + U16(at);

        var flags = new byte[count];
        for (int i = 0; i < count; i++)
        {
            byte flag = file[at++];
            flags[i] = flag;
            if ((flag & repeat) != 0)
            {
                // The byte counts further copies, not the total. The check on count keeps a long
                // run from writing past the array.
                for (int times = file[at++]; times > 0 && i + 1 < count; times--)
                    flags[++i] = flag;
            }
        }

        var points = new Vector2[count];
        // All x differences are stored before all y differences, and both loops share at, so they
        // can't be swapped or merged. The matrix waits until the sums are complete.
        float value = 0;
        for (int i = 0; i < count; i++)
            points[i].X = value = Next(ref at, value, flags[i], shortX, sameX);
        value = 0;
        for (int i = 0; i < count; i++)
            points[i].Y = value = Next(ref at, value, flags[i], shortY, sameY);
        for (int i = 0; i < count; i++)
            points[i] = Vector2.Transform(points[i], matrix);

        int first = 0;
        for (int contour = 0; contour < contours; contour++)
        {
            int last = U16(ends + (contour * 2));
            AddContour(path, points.AsSpan(first, last - first + 1), flags.AsSpan(first, last - first + 1));
            first = last + 1;
        }

        static void AddContour(VectorPath path, ReadOnlySpan<Vector2> points, ReadOnlySpan<byte> flags)
        {
            // A single point encloses nothing, and an empty span would make flags[0] throw.
            if (points.Length < 2)
                return;

            // Between two points off the curve lies one on it, half-way.
            Vector2 start = (flags[0] & onCurve) != 0 ? points[0]
                : (flags[^1] & onCurve) != 0 ? points[^1] : (points[0] + points[^1]) / 2;
            path.MoveTo(start);
            // The off-curve point that still waits for the end of its curve. If one is left after
            // the loop, its curve ends at the start.
            Vector2? control = null;
            for (int i = (flags[0] & onCurve) != 0 ? 1 : 0; i < points.Length; i++)
            {
                if ((flags[i] & onCurve) != 0)
                {
                    if (control is { } bend)
                        path.QuadTo(bend, points[i]);
                    else
                        path.LineTo(points[i]);
                    control = null;
                }
                else
                {
                    if (control is { } bend)
                        path.QuadTo(bend, (bend + points[i]) / 2);
                    control = points[i];
                }
            }

            if (control is { } lastBend)
                path.QuadTo(lastBend, start);
            path.Close();
        }
    }

    /// <summary>
    /// A short step is one unsigned byte whose sign comes from the isSame bit: from 100, a byte 30
    /// without that bit gives 70. In a long step the same bit means no change and no bytes.
    /// </summary>
    float Next(ref int at, float before, byte flag, int isShort, int isSame)
    {
        if ((flag & isShort) != 0)
            return before + ((flag & isSame) != 0 ? file[at++] : -file[at++]);
        if ((flag & isSame) != 0)
            return before;
        at += 2;
        return before + S16(at - 2);
    }

    int OutlineAt(int glyph)
    {
        // The index has one entry more than there are glyphs, so glyphCount itself is valid and
        // gives the last outline's end. Short entries hold half the offset: 150 means 300.
        glyph = Math.Min(glyph, glyphCount);
        return longIndex ? S32(outlineIndex + (glyph * 4)) : U16(outlineIndex + (glyph * 2)) * 2;
    }

    /// <summary>
    /// The first map of format 4 wins, and the remaining ones are not read.
    /// </summary>
    void ReadLetters(int table)
    {
        for (int i = 0; i < U16(table + 2); i++)
        {
            int map = table + S32(table + 8 + (i * 8));
            if (U16(map) == 4)
            {
                ReadSegments(map);
                return;
            }
        }

        throw new InvalidDataException("The font has no table of letters that this reads.");
    }

    void ReadSegments(int map)
    {
        // Twice the number of segments, which is also the length in bytes of each parallel array.
        // The starts lie 2 bytes further on because of a padding word behind the ends.
        int size = U16(map + 6);
        for (int segment = 0; segment < size; segment += 2)
        {
            int end = U16(map + 14 + segment);
            int start = U16(map + 16 + size + segment);
            int delta = U16(map + 16 + (size * 2) + segment);
            int offsetAt = map + 16 + (size * 3) + segment;
            int offset = U16(offsetAt);
            for (int letter = start; letter <= end && letter < char.MaxValue; letter++)
            {
                // A nonzero offset counts from its own position in the file. The sum with delta
                // wraps at 65536: letter 65 with delta 65500 gives glyph 29. A listed glyph 0
                // stays 0, without the delta.
                int glyph = offset == 0 ? letter : U16(offsetAt + offset + ((letter - start) * 2));
                glyphs[letter] = glyph == 0 ? (ushort)0 : (ushort)(glyph + delta);
            }
        }
    }

    bool HasTable(string name) => FindTable(name) > 0;

    int Table(string name) => FindTable(name) is var found and > 0 ? found : throw new InvalidDataException($"The font has no table \"{name}\".");

    /// <summary>
    /// 0 can mean absent because the directory itself occupies the file's beginning.
    /// </summary>
    int FindTable(string name)
    {
        int count = U16(4);
        for (int i = 0; i < count; i++)
        {
            int record = 12 + (i * 16);
            if (file[record] == name[0] && file[record + 1] == name[1] && file[record + 2] == name[2] && file[record + 3] == name[3])
                return S32(record + 8);
        }

        return 0;
    }

    /// <summary>
    /// Fixed point with 14 fractional bits: 8192 is 0.5, and the range is −2 to just below 2.
    /// </summary>
    float Fraction(int at) => S16(at) / 16384f;

    /// <summary>
    /// The file is big-endian whatever the machine is; reading past its end throws.
    /// </summary>
    int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(file.AsSpan(at));

    int S16(int at) => BinaryPrimitives.ReadInt16BigEndian(file.AsSpan(at));

    int S32(int at) => BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(at));
}
