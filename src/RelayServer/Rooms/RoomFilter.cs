/*
 * Turns the filter text of a random join into a list of conditions and tests a room's properties
 * against them. TryParse moves one cursor, Tokens, along the text: TryAdd reads a condition and
 * stores it, and an AND leads to the next. The cursor is a struct that carries its position, so it
 * must be passed by reference. A failed read may leave it in the middle of a condition, and that
 * place is what the error names. Matches then fetches the property under each condition's key and
 * wants all conditions to hold.
 */
using System.Globalization;

namespace Quorvane.RelayServer;

/// <summary>
/// What a random join asks of a room's searchable properties. Conditions are joined by <c>AND</c>:
/// <c>key = value</c>, <c>key &lt;= number</c> or <c>key IN (value, value)</c>. A value is a number or a text in single quotes, in which two
/// quotes stand for one. The text is read, never executed.
/// </summary>
sealed class RoomFilter
{
    /// <summary>Each is tested on every room.</summary>
    const int MaxConditions = 16;

    readonly List<Condition> conditions = [];

    /// <summary>An empty text asks for nothing.</summary>
    public static bool TryParse(string text, out RoomFilter filter, out string error)
    {
        // The filter is set even when parsing fails and then holds the conditions read so far, so
        // the result must be looked at first.
        filter = new RoomFilter();
        error = "";
        var tokens = new Tokens(text);
        if (tokens.IsAtEnd)
            return true;
        do
        {
            // The count is tested first, so a seventeenth condition is refused unread. In a do
            // loop, continue jumps to the test at the bottom, which takes the AND.
            if (filter.conditions.Count < MaxConditions && filter.TryAdd(ref tokens))
                continue;
            error = $"The room filter cannot be read at character {tokens.Position + 1}: {text}";
            return false;
        }
        while (tokens.Take("AND"));
        // Without a further AND the text must be over: "a = 1 b = 2" fails at character 7, the b.
        if (tokens.IsAtEnd)
            return true;
        error = $"The room filter goes on unexpectedly at character {tokens.Position + 1}: {text}";
        return false;
    }

    /// <summary>
    /// With no conditions this is true for whatever room is asked.
    /// </summary>
    public bool Matches(Func<object, object?> property) => conditions.TrueForAll(c => c.Matches(property(c.Key)));

    bool TryAdd(ref Tokens tokens)
    {
        if (!tokens.TryTakeName(out string key))
            return false;
        var values = new List<object>();
        bool isLimit = tokens.Take("<=");
        if (isLimit || tokens.Take("="))
        {
            // A limit must be a number, because Condition.Matches casts it to double.
            if (!tokens.TryTakeValue(out object single) || (isLimit && single is string))
                return false;
            values.Add(single);
        }
        else if (tokens.Take("IN") && tokens.Take("("))
        {
            // At least one value is needed: "IN ()" fails, since a closing bracket is no value.
            do
            {
                if (!tokens.TryTakeValue(out object value))
                    return false;
                values.Add(value);
            }
            while (tokens.Take(","));
            if (!tokens.Take(")"))
                return false;
        }
        else
        {
            return false;
        }

        conditions.Add(new Condition(key, isLimit, values));
        return true;
    }

    sealed record Condition(string Key, bool IsLimit, List<object> Values)
    {
        public bool Matches(object? property)
        {
            // Parsed numbers are boxed doubles, and boxed values of different types are never
            // equal. Only after this conversion does an int property 3 match "= 3". A missing
            // property is null and meets no condition.
            object? value = property is byte or int or float ? Convert.ToDouble(property, CultureInfo.InvariantCulture) : property;
            return IsLimit ? value is double number && number <= (double)Values[0] : value != null && Values.Contains(value);
        }
    }

    ref struct Tokens(ReadOnlySpan<char> text)
    {
        readonly ReadOnlySpan<char> text = text;

        public int Position { get; private set; }

        public bool IsAtEnd
        {
            get
            {
                SkipSpaces();
                return Position == text.Length;
            }
        }

        /// <summary>Takes a word or sign if it comes next. A word must end there.</summary>
        public bool Take(string expected)
        {
            SkipSpaces();
            var rest = text[Position..];
            if (!rest.StartsWith(expected, StringComparison.OrdinalIgnoreCase))
                return false;
            // Keeps a longer word from being taken for a keyword: AND is not found in "android".
            // Signs such as "<=" need no such end.
            if (char.IsLetter(expected[0]) && rest.Length > expected.Length && IsNamePart(rest[expected.Length]))
                return false;
            Position += expected.Length;
            return true;
        }

        public bool TryTakeName(out string name)
        {
            SkipSpaces();
            int start = Position;
            while (Position < text.Length && IsNamePart(text[Position]))
                Position++;
            name = text[start..Position].ToString();
            return name.Length > 0;
        }

        public bool TryTakeValue(out object value)
        {
            SkipSpaces();
            value = "";
            if (Position == text.Length)
                return false;
            if (text[Position] == '\'')
                return TryTakeText(out value);

            int start = Position;
            // Takes digits, minus signs and points in any order and leaves the judgement to the
            // parser, so "1-2" is refused as a whole. Exponents are not read: "1e5" gives 1 and
            // stops at the e.
            while (Position < text.Length && (char.IsAsciiDigit(text[Position]) || text[Position] is '-' or '.'))
                Position++;
            bool isNumber = double.TryParse(text[start..Position], NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double number);
            value = number;
            return isNumber;
        }

        bool TryTakeText(out object value)
        {
            var taken = new System.Text.StringBuilder();
            value = "";
            // Starts behind the opening quote. Of two quotes in a row the first is skipped and the
            // second appended, so 'it''s' gives it's. A lone quote ends the text, with the
            // position already behind it.
            for (Position++; Position < text.Length; Position++)
            {
                if (text[Position] == '\'')
                {
                    bool isDoubled = Position + 1 < text.Length && text[Position + 1] == '\'';
                    Position++;
                    if (!isDoubled)
                    {
                        value = taken.ToString();
                        return true;
                    }
                }

                taken.Append(text[Position]);
            }

            return false;
        }

        void SkipSpaces()
        {
            while (Position < text.Length && char.IsWhiteSpace(text[Position]))
                Position++;
        }

        static bool IsNamePart(char c) => char.IsLetterOrDigit(c) || c == '_';
    }
}
