namespace Quorvane.Zandrove.Friends;

/// <summary>
/// How far this client is on the lobby's way into a match. It does one thing at a time: whoever searches follows nobody, and a lobby is opened
/// only by an owner at rest.
/// </summary>
sealed class LobbyWay
{
    CancellationTokenSource? source;

    public LobbyStep Step { get; private set; }

    /// <summary>Between the start of a search, or the owner's call, and the match.</summary>
    public bool HasBegun => Step >= LobbyStep.Searching;

    /// <summary>The player may still call it off.</summary>
    public bool MayEnd => Step is LobbyStep.Searching or LobbyStep.Following;

    /// <returns>What <see cref="Cancel(LobbyStep)"/> cancels.</returns>
    public CancellationTokenSource Begin(LobbyStep step)
    {
        if (HasBegun)
            throw new InvalidOperationException($"The lobby is on its way already: {Step}.");
        Step = step;
        return source = new CancellationTokenSource();
    }

    /// <summary>For what nobody calls off.</summary>
    public void GoOn(LobbyStep step) => (Step, source) = (step, null);

    /// <summary>Only the one who does it says that it has ended: until then nothing else begins.</summary>
    public void Rest() => GoOn(LobbyStep.Resting);

    /// <summary>Does nothing at any other step.</summary>
    public void Cancel(LobbyStep step)
    {
        if (Step == step)
            source?.Cancel();
    }
}
