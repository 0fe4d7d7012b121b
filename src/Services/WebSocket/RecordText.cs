using System.Text;

namespace Quorvane.Zandrove.Websocket;

/// <summary>
/// Flat records: fields with a separator between them. A field may hold any text, separators and whole records too: what could be mistaken
/// has a backslash before it.
/// </summary>
public static class RecordText
{
    const char Escape = '\\';

    public static string Join(char separator, params ReadOnlySpan<string> fields)
    {
        var record = new StringBuilder();
        for (int i = 0; i < fields.Length; i++)
        {
            if (i > 0)
                record.Append(separator);
            foreach (char letter in fields[i])
            {
                if (letter == separator || letter == Escape)
                    record.Append(Escape);
                record.Append(letter);
            }
        }

        return record.ToString();
    }

    /// <summary>Never empty: an empty record is one empty field.</summary>
    public static string[] Split(char separator, string record)
    {
        var fields = new List<string>();
        var field = new StringBuilder();
        for (int i = 0; i < record.Length; i++)
        {
            if (record[i] == separator)
            {
                fields.Add(field.ToString());
                field.Clear();
                continue;
            }

            if (record[i] == Escape && i + 1 < record.Length)
                i++;
            field.Append(record[i]);
        }

        fields.Add(field.ToString());
        return [.. fields];
    }
}
