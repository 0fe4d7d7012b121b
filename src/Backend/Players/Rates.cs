namespace Quorvane.Backend;

/// <summary>What others notice or what stays in the store, so that nobody may do it without pause.</summary>
public enum Deed
{
    /// <summary>Writing to a player, a group, a clan or a lobby.</summary>
    Message,

    /// <summary>Asking for a friendship or for a place in a clan, and making a group.</summary>
    Request,

    /// <summary>Asking somebody into a lobby or a clan.</summary>
    Invitation,

    /// <summary>Asking somebody who is no friend into the lobbies of one owner. It is counted for the two together.</summary>
    InvitationOfStranger,

    /// <summary>A new name, picture or status.</summary>
    Profile,

    /// <summary>Making, entering or leaving a lobby or a match.</summary>
    LobbyVisit,

    /// <summary>Changing what a lobby's members see of it.</summary>
    LobbyChange,

    /// <summary>Earning a ticket.</summary>
    SignIn,

    /// <summary>Coming online with a ticket.</summary>
    Arrival,

    /// <summary>Trying a password, by the name that is tried and where from.</summary>
    Password,

    /// <summary>Making an account, by the address that it comes from: a whole school class may begin at once.</summary>
    Registration,

    /// <summary>An order on the market, which others may be watching.</summary>
    Trade,

    /// <summary>Trying a code that brings things: most of them are for somebody else.</summary>
    Code,

    /// <summary>One event that the game reports.</summary>
    Report,
}

/// <summary>
/// How often each player may do something: some at once, then one at each interval. The server's memory is enough for it, since nobody
/// can restart the server.
/// </summary>
public sealed class Rates(TimeProvider time)
{
    const int FewEntries = 1000;

    readonly long start = time.GetTimestamp();

    /// <summary>By player and deed, when the whole allowance will be there again. Who isn't listed has all of it.</summary>
    readonly Dictionary<(string PlayerId, Deed Deed), TimeSpan> fullAgain = [];
    int tidyAt = FewEntries;

    /// <exception cref="RefusedException">The player did it too often lately.</exception>
    public void Spend(string playerId, Deed deed, int times = 1)
    {
        var (atOnce, interval) = AllowanceFor(deed);
        TimeSpan now = time.GetElapsedTime(start);
        lock (fullAgain)
        {
            TimeSpan full = fullAgain.GetValueOrDefault((playerId, deed));
            full = (full > now ? full : now) + (interval * times);
            Demand.That(full - now <= interval * atOnce, Refusal.TooOften);
            fullAgain[(playerId, deed)] = full;
            if (fullAgain.Count >= tidyAt)
                Tidy(now);
        }
    }

    /// <summary>Gives back all of an allowance.</summary>
    public void Forget(string playerId, Deed deed)
    {
        lock (fullAgain)
            fullAgain.Remove((playerId, deed));
    }

    void Tidy(TimeSpan now)
    {
        foreach (var (key, full) in fullAgain)
        {
            if (full <= now)
                fullAgain.Remove(key);
        }

        tidyAt = Math.Max(FewEntries, fullAgain.Count * 2);
    }

    static (int AtOnce, TimeSpan Interval) AllowanceFor(Deed deed) => deed switch
    {
        Deed.Message => (30, TimeSpan.FromSeconds(1)),
        Deed.Request => (50, TimeSpan.FromSeconds(10)),
        Deed.Invitation => (30, TimeSpan.FromSeconds(2)),
        Deed.InvitationOfStranger => (1, TimeSpan.FromMinutes(5)),
        Deed.Profile => (20, TimeSpan.FromSeconds(2)),
        Deed.LobbyVisit => (30, TimeSpan.FromSeconds(1)),
        Deed.LobbyChange => (100, TimeSpan.FromSeconds(0.2)),
        Deed.SignIn => (20, TimeSpan.FromSeconds(3)),
        Deed.Arrival => (20, TimeSpan.FromSeconds(3)),
        Deed.Password => (10, TimeSpan.FromSeconds(30)),
        Deed.Registration => (60, TimeSpan.FromSeconds(60)),
        Deed.Trade => (200, TimeSpan.FromSeconds(0.1)),
        Deed.Code => (30, TimeSpan.FromSeconds(60)),
        Deed.Report => (2000, TimeSpan.FromSeconds(0.1)),
        _ => throw new ArgumentOutOfRangeException(nameof(deed)),
    };
}
