using System.Globalization;

namespace Quorvane.Zandrove.Websocket;

/// <summary>Takes a flat record apart, field after field. Whatever is missing or no number fails with a <see cref="FormatException"/>.</summary>
sealed class RecordReader(char separator, string record)
{
    readonly string[] fields = RecordText.Split(separator, record);
    int next;

    public bool HasMore => next < fields.Length;

    public string Text() => HasMore ? fields[next++] : throw new FormatException($"\"{record}\" has only {fields.Length} fields.");

    public int Number() => (int)Long(int.MinValue, int.MaxValue);

    /// <summary>Milliseconds since 1970, UTC.</summary>
    public long Time() => Long(0, long.MaxValue);

    public long Long() => Long(long.MinValue, long.MaxValue);

    public decimal Money() => MoneyText.Read(Text());

    long Long(long least, long most)
    {
        string text = Text();
        return long.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out long number) && number >= least && number <= most
            ? number
            : throw new FormatException($"\"{text}\" in \"{record}\" is no number that can stand there.");
    }
}
