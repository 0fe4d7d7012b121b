using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Controls;

/// <summary>How sides and players look on the screens of a match.</summary>
static class SideLook
{
    /// <summary>Long names would push everything else out of the kill feed.</summary>
    const int LongestName = 17;

    public static SideColors Colors(this Team side) => side == Team.Ct ? Look.Colors.Ct : Look.Colors.Tr;

    /// <summary>The colour in which a name is written.</summary>
    public static Color NameColor(this RelayPlayer player) => player.GetTeam().NameColor();

    public static Color NameColor(this Team side) => side is Team.None ? Look.Colors.TextSoft : side.Colors().Light;

    /// <summary>Yellow for the own player, else the colour of the side.</summary>
    public static Color EdgeColor(this RelayPlayer player) => player.IsLocal ? Look.Colors.Accent : player.NameColor();

    public static string ShortName(this RelayPlayer player) => ShortName(player.NickName);

    /// <summary>Without markup, and not too long. A player may be called anything.</summary>
    public static string ShortName(string name)
    {
        name = RichTextStripper.StripLine(name);
        return name.Length <= LongestName ? name : Cut(name, LongestName - 1);
    }

    /// <summary>Between two letters, which is seen.</summary>
    /// <param name="end">So many characters are left at most; fewer than the name has.</param>
    static string Cut(string name, int end)
    {
        while (end > 0 && (char.IsLowSurrogate(name[end]) || char.GetUnicodeCategory(name[end]) is System.Globalization.UnicodeCategory.NonSpacingMark))
            end--;
        return name[..end].TrimEnd() + "…";
    }

    /// <summary>By which friends find the player; empty if nobody can. Nobody looks for a bot.</summary>
    public static string IdCaption(this RelayPlayer player) =>
        player.IsSimulated() ? LocalizedTerms.Match.Bot : player.GetUserId() is { Length: > 0 } id ? $"ID {RichTextStripper.StripLine(id)}" : "";
}
