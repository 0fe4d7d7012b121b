using System.Globalization;
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>The letters of a line that are neither wrapped away nor blank at its end.</summary>
readonly record struct TextLine(int Start, int End);

/// <summary>From one letter on a text has another colour; without one, the text's own.</summary>
readonly record struct ColorRun(int Start, Color? Color);

/// <summary>Text without a line break, measured once for its style and wrapped again only for another width.</summary>
sealed class TextParagraph
{
    readonly List<TextLine> lines = [];
    readonly List<ColorRun> runs = [];
    char[] letters = new char[16];
    ushort[] glyphs = new ushort[16];
    float[] pens = new float[17];
    TextStyle? style;
    float wrappedAt = -1;
    float indentedBy;

    public int Length { get; private set; }

    /// <summary>Its lines are part of the sum that its text keeps.</summary>
    public bool IsCounted { get; set; }

    public ReadOnlySpan<char> Letters => letters.AsSpan(0, Length);

    public ReadOnlySpan<ushort> Glyphs => glyphs.AsSpan(0, Length);

    /// <summary>Where each letter stands in the unwrapped text, and the end behind them.</summary>
    public ReadOnlySpan<float> Pens => pens.AsSpan(0, Length + 1);

    public ReadOnlySpan<ColorRun> Runs => CollectionsMarshal.AsSpan(runs);

    public ReadOnlySpan<TextLine> Lines => CollectionsMarshal.AsSpan(lines);

    public float Width => pens[Length];

    public void Clear()
    {
        Length = 0;
        runs.Clear();
        style = null;
    }

    /// <summary>Puts letters at a place, in a colour of their own if one is given.</summary>
    public void Insert(int at, ReadOnlySpan<char> text, Color? color = null)
    {
        if (text.Length == 0)
            return;
        if (Length + text.Length > letters.Length)
        {
            int size = Math.Max(letters.Length * 2, Length + text.Length);
            Array.Resize(ref letters, size);
            glyphs = new ushort[size];
            pens = new float[size + 1];
        }

        letters.AsSpan(at, Length - at).CopyTo(letters.AsSpan(at + text.Length));
        text.CopyTo(letters.AsSpan(at));
        Length += text.Length;
        for (int i = 0; i < runs.Count; i++)
        {
            // The end of a colour stays before what comes behind it; the start of one moves on with its letters.
            if (runs[i].Start > at || (runs[i].Start == at && runs[i].Color != null))
                runs[i] = runs[i] with { Start = runs[i].Start + text.Length };
        }

        if (color != null)
        {
            int end = at + text.Length;
            int index = runs.FindIndex(run => run.Start >= end);
            runs.InsertRange(index < 0 ? runs.Count : index, [new ColorRun(at, color), new ColorRun(end, null)]);
        }

        style = null;
    }

    /// <summary>Moves everything from a place on into an empty paragraph.</summary>
    public void MoveEnd(int from, TextParagraph to)
    {
        to.Insert(0, Letters[from..]);
        foreach (ColorRun run in runs)
        {
            if (run.Start >= from)
                to.runs.Add(new ColorRun(run.Start - from, run.Color));
        }

        runs.RemoveAll(run => run.Start >= from);
        Length = from;
        style = null;
    }

    public void Measure(TextStyle newStyle)
    {
        if (ReferenceEquals(style, newStyle))
            return;
        style = newStyle;
        wrappedAt = -1;
        FontFace face = InterFont.Face(newStyle.Weight);
        float pen = 0;
        int before = -1;
        int marked = 0;
        for (int i = 0; i < Length; i++)
        {
            char letter = letters[i];
            int glyph = newStyle.EvenDigits && char.IsAsciiDigit(letter) ? face.TabularDigit(letter - '0') : face.Glyph(letter);
            if (i < marked || (glyph == 0 && IsInvisible(letter)))
            {
                glyphs[i] = (ushort)face.Blank;
                pens[i] = pen;
                continue;
            }

            if (glyph == 0)
            {
                // One mark stands for a whole sign: an emoji may take ten letters.
                marked = i + StringInfo.GetNextTextElementLength(letters.AsSpan(i, Length - i));
                glyph = face.Mark;
            }

            if (before >= 0)
                pen += face.Kerning(before, glyph) * newStyle.Size;
            glyphs[i] = (ushort)glyph;
            pens[i] = pen;
            pen += (face.Advance(glyph) + newStyle.LetterSpacing) * newStyle.Size;
            before = glyph;
        }

        pens[Length] = pen;
    }

    /// <summary>Breaks the text into lines at blanks; words that are too long break anywhere.</summary>
    /// <param name="indent">By which the first line is shorter.</param>
    public void Wrap(float width, float indent)
    {
        if (wrappedAt == width && indentedBy == indent)
            return;
        (wrappedAt, indentedBy) = (width, indent);
        lines.Clear();
        width += 0.01f;   // a text that was asked for its width fits into it
        int start = 0;
        int lastBlank = -1;
        for (int i = 0; i < Length; i++)
        {
            if (letters[i] == ' ')
            {
                lastBlank = i;
                continue;
            }

            if (pens[i + 1] - pens[start] <= width - (start == 0 ? indent : 0) || i == start)
                continue;
            int end = lastBlank > start ? lastBlank : i;
            lines.Add(new TextLine(start, TrimEnd(start, end)));
            start = end;
            while (start < Length && letters[start] == ' ')
                start++;
            i = Math.Max(i, start) - 1;
            lastBlank = -1;
        }

        lines.Add(new TextLine(start, Length));
    }

    /// <summary>Says only how its neighbours are to be drawn.</summary>
    static bool IsInvisible(char letter) => char.GetUnicodeCategory(letter) is UnicodeCategory.Format or UnicodeCategory.Control
        or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;

    int TrimEnd(int start, int end)
    {
        while (end > start && letters[end - 1] == ' ')
            end--;
        return end;
    }
}
