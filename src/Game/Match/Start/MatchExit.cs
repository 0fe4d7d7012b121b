using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>How a match ended, for the scene that comes after it: the match's own is bare by then, and dialogs go with their scene.</summary>
/// <param name="Finished">See <see cref="MatchExitHandler"/>, as for the others.</param>
public sealed record MatchExit(bool Finished, string? Error, bool IsLost)
{
    static readonly Slot<MatchExit> Noted = new();

    /// <summary>For the next <see cref="Take"/> in this world.</summary>
    public void Note() => Noted.Value = this;

    /// <summary>The last match's, once. Null when no match has ended since.</summary>
    public static MatchExit? Take()
    {
        MatchExit? last = Noted.Value;
        Noted.Value = null;
        return last;
    }

    /// <summary>Says why the match ended, if the player must hear of it. Who has lost one goes on in another, so nothing holds them up.</summary>
    public void Tell()
    {
        if (Error == null || FoxieVorn.Instance is { IsServerClosed: true })
            return;   // of a server that has closed, the menu tells
        if (IsLost)
            AlertView.ShowOverScenes(Error);
        else
            Dialogs.ShowError(LocalizedTerms.Common.Error, Error);
    }
}
