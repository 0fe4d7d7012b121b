/*
 * Answers kerning queries straight from the font's bytes and replaces digits once, while the
 * constructor runs. ReadPairs and ReadTabularDigits both go through ForEachLookup, which walks
 * from a feature to its lookups and hands each subtable to a callback. The first only collects
 * offsets, which Kerning searches on each call; the second needs the glyphs array filled
 * beforehand, because it looks digits up by their ordinary glyph. CoverageOf and ClassOf are the
 * shared searches that turn a glyph into a table position or a class.
 */
namespace Quorvane.Engine;

/// <summary>The parts of the font's layout tables that an interface needs: distances of pairs, and digits of one width.</summary>
sealed partial class FontFace
{
    /// <summary>
    /// Absolute offsets into the file, in lookup order. The order matters, since Kerning stops at
    /// the first table that answers.
    /// </summary>
    readonly List<int> pairTables = [];

    /// <summary>How much closer (below 0) or further apart two neighbours stand, as a part of the font size.</summary>
    public float Kerning(int left, int right)
    {
        foreach (int table in pairTables)
        {
            // A table that doesn't cover the left glyph is passed over, and so is a format 1 table
            // without the pair. A class table ends the search once it covers the left glyph, even
            // when its value is 0.
            int place = CoverageOf(table + U16(table + 2), left);
            if (place < 0)
                continue;
            int format = U16(table);
            int leftValues = U16(table + 4);
            int rightValues = U16(table + 6);
            // Each set bit stands for one 16-bit value. With leftValues 4 and rightValues 0 the
            // size is 2, so a format 1 record takes 4 bytes with its glyph.
            int size = 2 * (int.PopCount(leftValues) + int.PopCount(rightValues));
            if (format == 1)
            {
                int set = table + U16(table + 10 + (place * 2));
                int low = 0, high = U16(set) - 1;
                while (low <= high)
                {
                    int middle = (low + high) / 2;
                    int record = set + 2 + (middle * (2 + size));
                    int glyph = U16(record);
                    if (glyph == right)
                        return XAdvance(record + 2, leftValues);
                    if (glyph < right)
                        low = middle + 1;
                    else
                        high = middle - 1;
                }
            }
            else
            {
                int leftClass = ClassOf(table + U16(table + 8), left);
                int rightClass = ClassOf(table + U16(table + 10), right);
                int columns = U16(table + 14);
                // Rows are left classes, columns right ones: classes 2 and 3 with 5 columns and
                // size 2 lie (2 * 5 + 3) * 2 = 26 bytes in.
                return XAdvance(table + 16 + (((leftClass * columns) + rightClass) * size), leftValues);
            }
        }

        return 0;
    }

    float XAdvance(int record, int values)
    {
        const int xPlacement = 1, yPlacement = 2, xAdvance = 4;
        // Values are stored in bit order without gaps, so the advance comes after whichever
        // placements are present: for values 5 it is 2 bytes in.
        return (values & xAdvance) == 0 ? 0 : S16(record + (2 * int.PopCount(values & (xPlacement | yPlacement)))) / (float)UnitsPerEm;
    }

    void ReadPairs()
    {
        const int pairs = 2, extension = 9;
        ForEachLookup(Table("GPOS"), "kern", (type, table) =>
        {
            if (type == extension)
            {
                // The real type has to be read before table moves, as the offset counts from the
                // extension subtable itself.
                type = U16(table + 2);
                table += S32(table + 4);
            }

            if (type == pairs)
                pairTables.Add(table);
        });
    }

    void ReadTabularDigits()
    {
        const int single = 1, extension = 7;
        // Ordinary digits come first, so a digit that no lookup covers keeps its usual glyph.
        for (int digit = 0; digit < 10; digit++)
            tabularDigits[digit] = glyphs['0' + digit];
        ForEachLookup(Table("GSUB"), "tnum", (type, table) =>
        {
            if (type == extension)
            {
                type = U16(table + 2);
                table += S32(table + 4);
            }

            if (type != single)
                return;
            for (int digit = 0; digit < 10; digit++)
            {
                int place = CoverageOf(table + U16(table + 2), glyphs['0' + digit]);
                if (place >= 0)
                    tabularDigits[digit] = (ushort)(U16(table) == 1 ? glyphs['0' + digit] + S16(table + 4) : U16(table + 6 + (place * 2)));
            }
        });
    }

    /// <summary>Visits the subtables of a feature's lookups; the same feature of several scripts is visited once.</summary>
    void ForEachLookup(int layout, string feature, Action<int, int> visit)
    {
        int features = layout + U16(layout + 6);
        int lookups = layout + U16(layout + 8);
        var visited = new HashSet<int>();
        for (int i = 0; i < U16(features); i++)
        {
            int record = features + 2 + (i * 6);
            if (file[record] != feature[0] || file[record + 1] != feature[1] || file[record + 2] != feature[2] || file[record + 3] != feature[3])
                continue;
            int table = features + U16(record + 4);
            for (int k = 0; k < U16(table + 2); k++)
            {
                int number = U16(table + 4 + (k * 2));
                if (!visited.Add(number))
                    continue;
                int lookup = lookups + U16(lookups + 2 + (number * 2));
                for (int m = 0; m < U16(lookup + 4); m++)
                    visit(U16(lookup), lookup + U16(lookup + 6 + (m * 2)));
            }
        }
    }

    /// <summary>The glyph's place in a coverage table, or −1.</summary>
    int CoverageOf(int table, int glyph)
    {
        bool ranges = U16(table) == 2;
        int low = 0, high = U16(table + 2) - 1;
        while (low <= high)
        {
            int middle = (low + high) / 2;
            int record = table + 4 + (middle * (ranges ? 6 : 2));
            int first = U16(record);
            int last = ranges ? U16(record + 2) : first;
            // In the range form, a range 40 to 45 that starts at place 10 gives glyph 42 the place
            // 12.
            if (glyph < first)
                high = middle - 1;
            else if (glyph > last)
                low = middle + 1;
            else
                return ranges ? U16(record + 4) + glyph - first : middle;
        }

        return -1;
    }

    /// <summary>
    /// A glyph that isn't listed has class 0, which is a usable class, not a failure like the −1 of
    /// CoverageOf.
    /// </summary>
    int ClassOf(int table, int glyph)
    {
        if (U16(table) == 1)
        {
            int place = glyph - U16(table + 2);
            return place >= 0 && place < U16(table + 4) ? U16(table + 6 + (place * 2)) : 0;
        }

        int low = 0, high = U16(table + 2) - 1;
        while (low <= high)
        {
            int middle = (low + high) / 2;
            int record = table + 4 + (middle * 6);
            if (glyph < U16(record))
                high = middle - 1;
            else if (glyph > U16(record + 2))
                low = middle + 1;
            else
                return U16(record + 4);
        }

        return 0;
    }
}
