using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Quorvane.Engine;

public enum TextOverflow
{
    /// <summary>Letters go on beyond the rectangle.</summary>
    Show,

    /// <summary>Nothing is drawn outside of the rectangle.</summary>
    Clip,

    /// <summary>A line that is too long ends with three dots.</summary>
    Dots,
}

/// <summary>
/// Words on a canvas. Long texts are kept by paragraphs, so that adding at either end costs only what was added. With
/// <see cref="Markup"/> on, parts between <c>&lt;color=#RRGGBB&gt;</c> and <c>&lt;/color&gt;</c> have their own colour:
/// take tags out of what players wrote.
/// </summary>
public class Text : Graphic
{
    readonly List<TextParagraph> paragraphs = [];
    readonly List<TextParagraph> uncounted = [];
    TextStyle style = TextStyle.Default;
    Corner alignment = Corner.TopLeft;
    TextOverflow overflow;
    Color shadow = Color.Clear;
    float indent;
    float paragraphGap;
    bool wrap;
    string? written = "";

    /// <summary>Lines of all other paragraphs, for the style, the width and the indent below.</summary>
    int counted;
    (TextStyle? Style, float Width, float Indent) countedFor;

    public Text()
    {
    }

    public Text(string text, TextStyle? style = null, Color? color = null, Corner alignment = Corner.TopLeft)
    {
        this.alignment = alignment;
        this.style = style ?? this.style;
        Color = color ?? Color.White;
        Value = text;
    }

    /// <summary>What was written; after adding to it, the plain letters without markup.</summary>
    public string Value
    {
        get => written ??= Join();
        set
        {
            value ??= "";
            if (written == value)
                return;
            Write(value);
            written = value;
        }
    }

    public bool IsEmpty => paragraphs.Count == 0 || (paragraphs.Count == 1 && paragraphs[0].Length == 0);

    public TextStyle Style
    {
        get => style;
        set => SetSized(ref style, value);
    }

    /// <summary>Where the text stands in its rectangle.</summary>
    public Corner Alignment
    {
        get => alignment;
        set => Set(ref alignment, value);
    }

    public TextOverflow Overflow
    {
        get => overflow;
        set => Set(ref overflow, value);
    }

    /// <summary>Breaks lines at the width of the rectangle.</summary>
    public bool Wrap
    {
        get => wrap;
        set => SetSized(ref wrap, value);
    }

    /// <summary>Room that is left free before the first line, in canvas units: something else may stand there. For left-aligned texts.</summary>
    public float Indent
    {
        get => indent;
        set => SetSized(ref indent, value);
    }

    /// <summary>Room between two paragraphs, in canvas units.</summary>
    public float ParagraphGap
    {
        get => paragraphGap;
        set => SetSized(ref paragraphGap, value);
    }

    /// <summary>An edge of this colour around the letters, for texts that stand on the world without a panel.</summary>
    public Color Shadow
    {
        get => shadow;
        set => Set(ref shadow, value);
    }

    /// <summary>Reads colour tags.</summary>
    public bool Markup
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (written is { Length: > 0 } text)
            {
                Write(text);
                written = text;
            }
        }
    }

    internal float LineHeight => style.Size * style.LineHeight;

    /// <summary>Writes letters without keeping a string, for values that change while playing. The same letters again cost nothing.</summary>
    public void Write(ReadOnlySpan<char> text)
    {
        if (paragraphs.Count == 1 && !Markup && text.SequenceEqual(paragraphs[0].Letters))
            return;
        written = null;
        if (paragraphs.Count > 1)
        {
            paragraphs.RemoveRange(1, paragraphs.Count - 1);
            countedFor = default;
        }

        if (paragraphs.Count == 1)
        {
            CountAnew(paragraphs[0]);
            paragraphs[0].Clear();
        }

        Add(text, atStart: false);
    }

    /// <summary>Writes a whole number; see <see cref="Write"/>.</summary>
    public void Write(int number)
    {
        Span<char> digits = stackalloc char[12];
        number.TryFormat(digits, out int length);
        Write(digits[..length]);
    }

    /// <summary>Adds at the end. A line break is written as \n.</summary>
    public void Append(ReadOnlySpan<char> text)
    {
        written = null;
        Add(text, atStart: false);
    }

    /// <summary>Adds at the beginning.</summary>
    public void Prepend(ReadOnlySpan<char> text)
    {
        written = null;
        Add(text, atStart: true);
    }

    /// <summary>Adds letters at the end exactly as they are, without reading tags in them. They hold no line break.</summary>
    /// <param name="color">Null for the text's own.</param>
    public void Append(ReadOnlySpan<char> letters, Color? color) => AddPlain(letters, color, atStart: false);

    /// <inheritdoc cref="Append(ReadOnlySpan{char}, Color?)"/>
    public void Prepend(ReadOnlySpan<char> letters, Color? color) => AddPlain(letters, color, atStart: true);

    /// <summary>How wide the text would be on one line, in canvas units.</summary>
    public float NaturalWidth => Measure(0);

    /// <summary>Where the pen stands before a letter of a text without line breaks, from the left of its rectangle.</summary>
    internal float PenAt(int letter)
    {
        float side = alignment.ToAnchor().X;
        if (paragraphs.Count == 0)
            return Rectangle.Width * side;
        paragraphs[0].Measure(style);
        return ((Rectangle.Width - paragraphs[0].Width) * side) + paragraphs[0].Pens[Math.Clamp(letter, 0, paragraphs[0].Length)];
    }

    /// <summary>The gap between two letters that is nearest to a distance from the left of the rectangle.</summary>
    internal int LetterAt(float distance)
    {
        int at = 0;
        while (at < (paragraphs.Count == 0 ? 0 : paragraphs[0].Length) && (PenAt(at) + PenAt(at + 1)) / 2 < distance)
            at++;
        return at;
    }

    internal override float Measure(int axis)
    {
        if (axis == 0)
        {
            float greatest = 0;
            foreach (TextParagraph paragraph in paragraphs)
            {
                paragraph.Measure(style);
                greatest = MathF.Max(greatest, paragraph.Width + IndentOf(paragraph));
            }

            return greatest;
        }

        return HeightOf(CountLines());
    }

    protected internal override void Paint(Painter painter)
    {
        if (IsEmpty)
            return;
        Area area = Rectangle.Area;
        if (overflow == TextOverflow.Clip)
        {
            PixelArea before = painter.ClipTo(area);
            Paint(painter, area);
            painter.Clip = before;
        }
        else
        {
            Paint(painter, area);
        }
    }

    void Paint(Painter painter, Area area)
    {
        if (shadow.A > 0)
        {
            // The last one makes the edge heavier below, as if light came from above.
            Color edge = shadow.Faded(ShownColor.A / 255f * 0.65f);
            float pixel = MathF.Max(1, MathF.Round(painter.Scale)) / painter.Scale;
            foreach (Vector2 way in (ReadOnlySpan<Vector2>)[new(-1, 0), new(1, 0), new(0, 1), new(0, -1), new(0, -2)])
                PaintLines(painter, area, way * pixel, edge, isShadow: true);
        }

        PaintLines(painter, area, default, ShownColor, isShadow: false);
    }

    void PaintLines(Painter painter, Area area, Vector2 shift, Color color, bool isShadow)
    {
        FontFace face = InterFont.Face(style.Weight);
        Vector2 anchor = alignment.ToAnchor();
        float top = area.Top - ((area.Height - HeightOf(CountLines())) * (1 - anchor.Y));
        float baseline = top - ((LineHeight + ((face.Ascent - face.Descent) * style.Size)) / 2) + shift.Y;
        foreach (TextParagraph paragraph in paragraphs)
        {
            float height = paragraph.Lines.Length * LineHeight;
            if (!painter.IsSeen(baseline + LineHeight, baseline - height))
            {
                baseline -= height + paragraphGap;
                continue;
            }

            int run = 0;
            Color? own = null;
            foreach (TextLine line in paragraph.Lines)
            {
                float start = paragraph.Pens[line.Start];
                float width = paragraph.Pens[line.End] - start;
                bool isCut = overflow == TextOverflow.Dots && width > area.Width + 0.01f;
                float dots = isCut ? face.Advance(face.Glyph('…')) * style.Size : 0;
                int end = isCut ? LastFitting(paragraph, line, area.Width - dots) : line.End;
                float x = area.X + (isCut ? 0 : (area.Width - width) * anchor.X) - start + shift.X + (line.Start == 0 ? IndentOf(paragraph) : 0);
                bool isSeen = painter.IsSeen(baseline + LineHeight, baseline - LineHeight);
                for (int i = line.Start; isSeen && i < end; i++)
                {
                    while (run < paragraph.Runs.Length && paragraph.Runs[run].Start <= i)
                        own = paragraph.Runs[run++].Color;
                    if (paragraph.Letters[i] != ' ')
                        Letter(paragraph.Glyphs[i], paragraph.Pens[i], own);
                }

                if (isCut && isSeen)
                    Letter(face.Glyph('…'), paragraph.Pens[end], own);
                baseline -= LineHeight;

                void Letter(int glyph, float pen, Color? letterColor)
                {
                    Color shown = letterColor == null || isShadow ? color : letterColor.Value.Faded(color.A / 255f);
                    painter.Letter(face, glyph, style.Size, new Vector2(x + pen, baseline), shown);
                }
            }

            baseline -= paragraphGap;
        }
    }

    static int LastFitting(TextParagraph paragraph, TextLine line, float width)
    {
        int end = line.End;
        while (end > line.Start && paragraph.Pens[end] - paragraph.Pens[line.Start] > width)
            end--;
        while (end > line.Start && paragraph.Letters[end - 1] == ' ')
            end--;
        return end;
    }

    float IndentOf(TextParagraph paragraph) => paragraph == paragraphs[0] ? indent : 0;

    float HeightOf(int lines) => (lines * LineHeight) + (Math.Max(0, paragraphs.Count - 1) * paragraphGap);

    int CountLines()
    {
        var wanted = (style, wrap && IsAttached ? Rectangle.Width : float.MaxValue, indent);
        if (countedFor != wanted)
        {
            countedFor = wanted;
            counted = 0;
            uncounted.Clear();
            uncounted.AddRange(paragraphs);
        }

        foreach (TextParagraph paragraph in uncounted)
        {
            paragraph.Measure(style);
            paragraph.Wrap(countedFor.Width, IndentOf(paragraph));
            paragraph.IsCounted = true;
            counted += paragraph.Lines.Length;
        }

        uncounted.Clear();
        return counted;
    }

    /// <summary>To be called before a paragraph changes.</summary>
    void CountAnew(TextParagraph paragraph)
    {
        if (!paragraph.IsCounted)
            return;
        paragraph.IsCounted = false;
        counted -= paragraph.Lines.Length;
        uncounted.Add(paragraph);
    }

    TextParagraph AddParagraph(int place)
    {
        var added = new TextParagraph();
        paragraphs.Insert(place, added);
        uncounted.Add(added);
        return added;
    }

    void Add(ReadOnlySpan<char> text, bool atStart)
    {
        if (paragraphs.Count == 0)
            AddParagraph(0);
        int place = atStart ? 0 : paragraphs.Count - 1;
        CountAnew(paragraphs[place]);
        int at = atStart ? 0 : paragraphs[place].Length;
        Color? color = null;
        while (text.Length > 0)
        {
            int stop = Markup ? text.IndexOfAny('\n', '<') : text.IndexOf('\n');
            if (stop < 0)
                stop = text.Length;
            paragraphs[place].Insert(at, text[..stop], color);
            at += stop;
            text = text[stop..];
            if (text.Length == 0)
                break;
            if (text[0] == '\n')
            {
                // Added at the start, what stood there moves to a paragraph of its own.
                text = text[1..];
                TextParagraph full = paragraphs[place];
                TextParagraph next = AddParagraph(++place);
                if (at < full.Length)
                    full.MoveEnd(at, next);
                at = 0;
            }
            else if (TryReadTag(ref text, out Color? found))
            {
                color = found;
            }
            else
            {
                paragraphs[place].Insert(at++, text[..1], color);
                text = text[1..];
            }
        }

        MarkResized();
    }

    void AddPlain(ReadOnlySpan<char> letters, Color? color, bool atStart)
    {
        written = null;
        if (paragraphs.Count == 0)
            AddParagraph(0);
        TextParagraph paragraph = paragraphs[atStart ? 0 : ^1];
        CountAnew(paragraph);
        paragraph.Insert(atStart ? 0 : paragraph.Length, letters, color);
        MarkResized();
    }

    static bool TryReadTag(ref ReadOnlySpan<char> text, out Color? color)
    {
        const string start = "<color=", end = "</color>";
        color = null;
        if (text.StartsWith(end))
        {
            text = text[end.Length..];
            return true;
        }

        int close = text.IndexOf('>');
        if (close < 0 || !text.StartsWith(start) || !Color.TryParse(text[start.Length..close], out Color read))
            return false;
        color = read;
        text = text[(close + 1)..];
        return true;
    }

    string Join()
    {
        var text = new StringBuilder();
        foreach (TextParagraph paragraph in CollectionsMarshal.AsSpan(paragraphs))
        {
            if (text.Length > 0 || paragraph != paragraphs[0])
                text.Append('\n');
            text.Append(paragraph.Letters);
        }

        return text.ToString();
    }
}
