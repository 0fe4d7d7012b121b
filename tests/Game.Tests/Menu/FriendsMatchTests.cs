/*
 * Follows a player who joins friends while the relay still counts them as present. The constructor
 * brings clients 1 and 2 into one room and starts the join of client 0 without waiting for it.
 * Each test then lets time pass and looks at how that task ends.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Match.Matchmaking;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

/// <summary>Into the match that friends play.</summary>
public sealed class FriendsMatchTests : IDisposable
{
    const string Region = "eu";

    readonly RelayWorlds worlds = new(3);
    readonly Task join;

    /// <summary>Two play, and the relay believes that the one who comes is still among them.</summary>
    public FriendsMatchTests()
    {
        Task[] searches = [.. new[] { 1, 2 }.Select(i => worlds.In(i, static () => Matchmaker.Search(Region, Searches.QuickDeathmatch, null, default)))];
        worlds.RunUntil(() => Array.TrueForAll(searches, static search => search.IsCompleted), seconds: 10);
        string room = worlds.Client(2).Room!.Name;
        // The join needs one room with both players in it, so two separate matches would make the
        // tests meaningless.
        Assert.Equal(room, worlds.Client(1).Room!.Name);
        join = worlds.In(0, () => LobbyActions.Join(new VornRelayGame(Region, room, ""), new Friend(new VornPlayer("user1", "1", "Player 1", "", null)), default));
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void Whose_old_place_is_still_taken_comes_in_once_it_is_free()
    {
        worlds.Run(7);
        Assert.False(join.IsCompleted);
        // Client 1 leaves, which frees the place that the pending join is waiting for.
        worlds.Await(1, static () => Matchmaker.Disconnect());
        worlds.RunUntil(() => join.IsCompleted, seconds: 30);
        Assert.Equal((true, worlds.Client(2).Room!.Name), (join.IsCompletedSuccessfully, worlds.Client(0).Room!.Name));
    }

    [Fact]
    public void Who_really_plays_there_elsewhere_is_told_so_after_a_while()
    {
        // Still trying after 35 seconds, the join has to give up within the next 20.
        worlds.Run(35);
        Assert.False(join.IsCompleted);
        worlds.RunUntil(() => join.IsCompleted, seconds: 20);
        Assert.IsType<JoinRoomFailedException>(join.Exception?.InnerException);
    }
}
