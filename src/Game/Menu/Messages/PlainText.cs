namespace Quorvane.Zandrove.Friends;

/// <summary>What players typed, for texts that hold several lines: nobody can begin a line of their own in somebody else's name.</summary>
static class PlainText
{
    public static string Line(string typed) => typed.Any(char.IsControl) ? string.Concat(typed.Select(static letter => char.IsControl(letter) ? ' ' : letter)) : typed;
}
