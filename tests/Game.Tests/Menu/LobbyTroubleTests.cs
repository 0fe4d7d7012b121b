using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

/// <summary>Something happens to a lobby while it is on its way into a match.</summary>
public sealed class LobbyTroubleTests : IDisposable
{
    const int Leader = 0, Guest = 2;

    readonly LobbyParty party = new(3);

    public void Dispose() => party.Dispose();

    /// <summary>Whatever happens on the way, the members of the lobby are in one match in the end, or all of them at rest.</summary>
    [Theory]
    [InlineData(nameof(SomebodyJoins))]
    [InlineData(nameof(GuestLeaves))]
    [InlineData(nameof(GuestIsKicked))]
    [InlineData(nameof(GuestLosesLine))]
    [InlineData(nameof(LeaderLosesLine))]
    [InlineData(nameof(LeaderLeaves))]
    [InlineData(nameof(LeaderCancels))]
    public void Nobody_is_left_behind_or_alone(string trouble)
    {
        const double step = 0.8, wayIntoMatch = 3.2;
        for (double moment = 0; moment < wayIntoMatch; moment += step)
        {
            party.GatherAgain(guests: trouble == nameof(SomebodyJoins) ? 1 : 2);
            party.Start();
            party.Run(moment);
            Cause(trouble);
            WaitUntilSettled();
            party.LeaveMatch();
        }
    }

    /// <summary>They play, or have been at rest for so long that no search is left to lead them anywhere.</summary>
    void WaitUntilSettled()
    {
        const double longEnough = 4;
        double restingSince = double.NaN;
        party.Wait(() =>
        {
            int[] members = [.. Enumerable.Range(0, party.Count).Where(i => party.LobbyOf(i) != null)];
            if (!members.All(i => party.Worlds.In(i, LobbyParty.RestsInLobby)))
                restingSince = double.NaN;
            else if (double.IsNaN(restingSince))
                restingSince = party.Worlds[0].Clock.Time;
            return party.Worlds[0].Clock.Time - restingSince > longEnough
                || (members.All(i => party.Worlds.In(i, LobbyParty.IsPlaying)) && members.Select(i => party.Worlds.Client(i).Room?.Name).Distinct().Count() == 1);
        });
    }

    void Cause(string trouble)
    {
        Action cause = trouble switch
        {
            nameof(SomebodyJoins) => SomebodyJoins,
            nameof(GuestLeaves) => GuestLeaves,
            nameof(GuestIsKicked) => GuestIsKicked,
            nameof(GuestLosesLine) => GuestLosesLine,
            nameof(LeaderLosesLine) => LeaderLosesLine,
            nameof(LeaderLeaves) => LeaderLeaves,
            nameof(LeaderCancels) => LeaderCancels,
            _ => throw new ArgumentOutOfRangeException(nameof(trouble), trouble, null),
        };
        cause();
    }

    /// <summary>Or finds the door closed.</summary>
    void SomebodyJoins()
    {
        string lobbyId = party.LobbyOf(Leader)!.Id;
        party.Do(Guest, async () =>
        {
            try
            {
                await FoxieVorn.Instance!.JoinLobby(lobbyId);
            }
            catch (FoxieException e) when (e.Reason == (int)Refusal.LobbyClosed)
            {
                // They are on their way already.
            }
        });
    }

    void GuestLeaves() => party.Do(Guest, static () => FoxieVorn.Instance!.LeaveLobby());

    void GuestIsKicked() => party.Do(Leader, () => FoxieVorn.Instance!.KickFromLobby(party.Ids[Guest]));

    void GuestLosesLine() => party.BreakLine(Guest);

    void LeaderLosesLine() => party.BreakLine(Leader);

    void LeaderLeaves() => party.Do(Leader, static () => FoxieVorn.Instance!.LeaveLobby());

    void LeaderCancels() => party.Worlds.In(Leader, static () =>
    {
        LobbyController.Instance?.CancelSearch();
        return true;
    });
}
