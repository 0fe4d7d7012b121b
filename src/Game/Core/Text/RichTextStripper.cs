using System.Text;

namespace Quorvane.Zandrove;

/// <summary>Takes markup out of a text that is shown plain, in chat for example.</summary>
public static class RichTextStripper
{
    /// <summary>Drops every tag with its brackets, and a lone closing bracket. A bracket that never closes is no tag and stays, with all behind it.</summary>
    public static string Strip(string text)
    {
        var plain = new StringBuilder(text.Length);
        int i = 0;
        while (i < text.Length)
        {
            int end = text[i] == '<' ? text.IndexOf('>', i) : i;
            if (end < 0)
                return plain.Append(text, i, text.Length - i).ToString();
            if (text[i] is not ('<' or '>'))
                plain.Append(text[i]);
            i = end + 1;
        }

        return plain.ToString();
    }

    /// <summary>Also drops line breaks and other control letters: what a player wrote for one line stays on it.</summary>
    public static string StripLine(string text) => string.Concat(Strip(text).Select(static letter => char.IsControl(letter) ? ' ' : letter));
}
