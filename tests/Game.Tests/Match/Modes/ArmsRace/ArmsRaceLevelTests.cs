/*
 * Lets clients send level changes through ArmsRaceRpcHelper and reads from the relay's players
 * what the others make of them. The constructor brings clients 0 and 1 into one room, while client
 * 2 enters in the test that needs a latecomer. Sending is not enough: the worlds must run before
 * Levels can show a change.
 */
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Modes;

/// <summary>Levels are told by their own players, and worked out by everybody.</summary>
public sealed class ArmsRaceLevelTests : IDisposable
{
    readonly RelayWorlds worlds = new(3);

    public ArmsRaceLevelTests()
    {
        Enter(0);
        Enter(1);
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void Two_kills_in_a_moment_win_one_weapon()
    {
        Do(1, static race => race.SendLevelUp());
        Do(1, static race => race.SendLevelUp());
        // No time passed between the two calls, so both were sent from level 0, and one of them
        // counts.
        worlds.Run(1);
        Assert.Equal([0, 1], Levels(0));
        Assert.Equal([0, 1], Levels(1));
    }

    [Fact]
    public void Nobody_leaves_a_weapon_out_or_falls_off_the_ladder()
    {
        Do(0, static race => race.SendLevelDown());
        // Goes round SendLevelUp and names the level itself. A player at level 0 must stay there.
        Do(1, static race => race.NetView.Call("LevelUpViaServer", CallKeeping.WithObject, 14));
        worlds.Run(1);
        Assert.Equal([0, 0], Levels(0));
    }

    [Fact]
    public void Who_comes_late_or_comes_back_sees_the_same_race()
    {
        Climb(0);
        Climb(0);
        Climb(1);
        Climb(1);
        // Player 1 goes 0, 1, 2, 1, 2 and player 0 just 0, 1, 2. Both end at level 2, but player 0
        // has been there longer and ranks first.
        Do(1, static race => race.SendLevelDown());
        worlds.Run(0.5);
        Climb(1);
        Enter(2);
        worlds.Await(0, RelayTasks.Disconnect);
        worlds.Await(0, () => RelayTasks.ReconnectAndRejoin(true));
        // The helper has to exist again on the client who came back before its world is compared.
        worlds.RunUntil(() => worlds.In(0, () => ArmsRaceRpcHelper.Exists), 5);
        worlds.Run(0.5);
        for (int i = 0; i < 3; i++)
        {
            Assert.Equal([2, 2, 0], Levels(i));
            RelayPlayer[] ranked = worlds.In(i, () => RelayNetwork.Client.Room!.Players.SortByRank(new ArmsRacePlayerComparer()));
            Assert.Equal(["Player 0", "Player 1", "Player 2"], ranked.Select(player => player.NickName));   // who was there first is better
        }
    }

    void Climb(int client)
    {
        Do(client, static race => race.SendLevelUp());
        // Waits until the level has arrived, or a second climb would be lost like the second of
        // two kills in a moment.
        worlds.Run(0.5);
    }

    /// <summary>
    /// Clients enter in the order of their index, so sorting by actor number puts the level of
    /// client i at place i.
    /// </summary>
    int[] Levels(int client) => worlds.In(client, () => RelayNetwork.Client.Room!.Players.OrderBy(player => player.ActorNumber).Select(player => player.GetLevel()).ToArray());

    void Do(int client, Action<ArmsRaceRpcHelper> act)
    {
        using (worlds[client].Enter())
            act(ArmsRaceRpcHelper.Instance);
    }

    void Enter(int client)
    {
        worlds.Await(client, () => RelayTasks.Connect("relay", 5055, "", "1"));
        worlds.In(client, () =>
        {
            // The pool has to know the helper before the room is entered, as Create makes it
            // there.
            var pool = new NetworkObjectPool();
            pool.RegisterSingle<ArmsRaceRpcHelper>();
            return RelayNetwork.Pool = pool;
        });
        worlds.Await(client, async () =>
        {
            // Client 0 opens the room, so it has to enter before the others.
            if (client == 0)
                await RelayTasks.CreateRoom("room", new RoomOptions(), TypedLobby.Default, null);
            else
                await RelayTasks.JoinRoom("room", null, isMessageQueueRunning: true);
            await CoroutineAwaiter.AwaitRoutine(ArmsRaceRpcHelper.Create());
        });
    }
}
