/*
 * Feeds the reward and winners views with too many rewards and with ids that match nothing, as
 * other clients might send them, and checks that the views stay within bounds. The constructor
 * brings six clients into one room, because the views work with real room players. Everything is
 * then built and inspected in the first client's world.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Final;

/// <summary>What other clients send about their players: it may be anything.</summary>
public sealed class RewardViewTests : IDisposable
{
    /// <summary>
    /// One own player and five others, enough for the others alone to ask for more cards than the
    /// panel takes.
    /// </summary>
    const int Players = 6;

    readonly RelayWorlds worlds = new(Players);

    public RewardViewTests()
    {
        for (int i = 0; i < Players; i++)
            worlds.Await(i, () => RelayTasks.Connect("relay", 5055, "", "1"));
        // The room has to exist before the others can join it, and the first client must know all
        // six before a test reads its player list.
        worlds.Await(0, () => RelayTasks.CreateRoom("room", new RoomOptions(), TypedLobby.Default, null));
        for (int i = 1; i < Players; i++)
            worlds.Await(i, () => RelayTasks.JoinRoom("room", null, isMessageQueueRunning: true));
        worlds.RunUntil(() => worlds.Client(0).Room!.Players.Count == Players, seconds: 5);
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void Nobody_fills_the_screen_and_the_own_reward_has_a_place_in_any_case()
    {
        RewardView view = worlds.In(0, () =>
        {
            AvatarSupport.Instance.Initialize(Players);
            RewardView made = RewardView.Add(new SceneObject("Canvas").With(new Canvas()));
            RelayPlayer[] others = [.. RelayNetwork.Client.Room!.Players.Where(static player => !player.IsLocal)];
            made.AddReward(new RewardMessage(ItemId: 999_999, 0, 0, RewardKind.GoodGame, false), others[0]);
            Assert.False(made.IsVisible);   // an empty panel would take the place of the player's new level
            // Five players with four rewards each make 20, far more than are shown.
            foreach (RelayPlayer player in others)
            {
                for (int i = 0; i < 4; i++)
                    made.AddReward(new RewardMessage(0, 0, Gold: 3, RewardKind.DropInGame, false), player);
            }

            // The own rewards come last, when the others have had every chance to fill the panel.
            // Both end up on one card, which shows the later 20 coins.
            made.AddReward(new RewardMessage(0, Coins: 10, 0, RewardKind.GoodGame, false), RelayNetwork.Client.LocalPlayer);
            made.AddReward(new RewardMessage(0, Coins: 20, 0, RewardKind.DropInGame, false), RelayNetwork.Client.LocalPlayer);
            return made;
        });
        worlds.Run(8);
        RewardItemView[] cards = worlds.In(0, () => view.Owner.GetAllBelow<RewardItemView>().ToArray());
        // Ten cards: one is the own, nine belong to the others. Nobody has more than two, so four
        // players get two and the last gets one.
        Assert.Equal(10, cards.Length);
        var ofOthers = cards.Where(static card => !card.Player!.IsLocal).CountBy(static card => card.Player!.ActorNumber);
        Assert.Equal([2, 2, 2, 2, 1], ofOthers.OrderBy(static count => count.Key).Select(static count => count.Value));
        Assert.Equal("20 coins", worlds.In(0, () => Assert.Single(cards, static card => card.Player!.IsLocal).Owner.GetAllBelow<Text>().First(static text => text.Value.Length > 0).Value));
    }

    [Fact]
    public void Unknown_music_is_silent_and_breaks_nothing()
    {
        worlds.In(0, () =>
        {
            AvatarSupport.Instance.Initialize(Players);
            RelayPlayer winner = RelayNetwork.Client.LocalPlayer;
            // Neither id belongs to anything. The view must still appear, without a sound view,
            // and only one log line may mention the number.
            winner.SetSoundId(999_999);
            winner.SetBadgeId(999_999);
            WinnersView view = WinnersView.Add(new SceneObject("Canvas").With(new Canvas()));
            view.ShowPlayersWin(new WinPlayers(winner, null, null), "");
            Assert.True(view.IsVisible);
            Assert.Empty(World.Current.FindComponents<EquippedSoundView>());
            return true;
        });
        Assert.Single(worlds.Log.Lines, static line => line.Contains("999999", StringComparison.Ordinal));
    }
}
