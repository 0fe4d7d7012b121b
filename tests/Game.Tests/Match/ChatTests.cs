/*
 * Tests the chat from the key press to the lines on the screen, with four clients that talk
 * through local services. The constructor connects each client, brings it into the match and waits
 * until all see each other alive and in a team. Say and Write type into a player's own chat view,
 * and Read and Lines return what a player has on the screen. Simulated time and the real time of
 * the services run side by side, so whatever depends on an answer must go through Wait.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Match.Start;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

/// <summary>Four players with real screens, keys and services.</summary>
public sealed class ChatTests : IDisposable
{
    const int Players = 4;

    readonly LocalServices services = new();
    readonly RelayWorlds worlds = new(Players);

    /// <summary>
    /// The order counts: a client's id in the room is the one the services gave it, so it must be
    /// logged in before it enters.
    /// </summary>
    public ChatTests()
    {
        services.KeepPaceWith(worlds[0]);
        for (int i = 0; i < Players; i++)
        {
            // A copy for each round, so the log-in that runs later keeps its own number.
            int window = i + 1;
            var player = new MatchVisitor(worlds, i);
            player.In(() =>
            {
                FoxieVorn.Install(services.Open, new ServicesLogIn("test", window)).Connect();
                return true;
            });
            Wait(() => player.In(static () => FoxieVorn.Instance!.GetOwnPlayer() != null));
            player.In(static () => RelayNetwork.Client.UserId = FoxieVorn.Instance!.GetOwnPlayer()!.Id);
            player.EnterAndPlay();
            player.In(static () =>
            {
                GameController.Instance!.PlayerControls.SetSourceType(InputSourceType.Keyboard);   // they stand still and talk
                return true;
            });
        }

        // A message is shown or withheld by team and by health, so no test may begin before each
        // client knows both of everyone.
        worlds.RunUntil(() => Everywhere(static () => RelayNetwork.Client.Room!.Players.All(static player => player.HasTeam() && !player.IsDead())), seconds: 10);
    }

    public void Dispose()
    {
        // The worlds go first, as their clients are still connected to the services.
        worlds.Dispose();
        services.Dispose();
    }

    [Fact]
    public void Each_screen_shows_what_its_player_may_read()
    {
        // Which side a player gets is not fixed, so the roles are looked up. First and Last are
        // different players only because each side has two.
        var sides = Enumerable.Range(0, Players).ToLookup(i => worlds.In(i, static () => GameController.LocalTeam));
        var (alive, dead) = (sides[Team.Ct].First(), sides[Team.Ct].Last());
        var (enemy, otherEnemy) = (sides[Team.Tr].First(), sides[Team.Tr].Last());
        int fallen = worlds.In(dead, static () => RelayNetwork.Client.LocalPlayer.ActorNumber);
        // Each client has its own picture of the room, so the health is set in all four. The
        // lambda returns true because All would stop at the first false.
        Everywhere(() =>
        {
            RelayNetwork.Client.Room!.Players.First(player => player.ActorNumber == fallen).SetHealth(0);
            return true;
        });

        Say(alive, "hello", toAll: true);
        Say(dead, "he is behind the door", toAll: true);
        Say(enemy, "a <b>secret</b>", toAll: false);
        Say(alive, "to B", toAll: false);
        Say(dead, "watch out", toAll: false);
        Say(otherEnemy, "hi", toAll: true);

        Assert.Equal(["hello", "hi"], Read(alive, toAll: true));
        // The dead read the living and each other, while the living find no word of the dead in
        // their list.
        Assert.Equal(["hello", "he is behind the door", "hi"], Read(dead, toAll: true));
        Assert.Equal(["hello", "hi"], Read(enemy, toAll: true));
        Assert.Equal(["to B"], Read(alive, toAll: false));
        Assert.Equal(["to B", "watch out"], Read(dead, toAll: false));
        // The tags are gone, so a player can not style a line on the screens of others.
        Assert.Equal(["a secret"], Read(enemy, toAll: false));
        Assert.Equal(["a secret"], Read(otherEnemy, toAll: false));
    }

    [Fact]
    public void Who_is_muted_is_not_read_until_the_player_says_so()
    {
        Mute(true);
        Say(1, "first", toAll: true);
        Mute(false);
        Say(1, "second", toAll: true);
        // Unmuting does not bring back "first", which was sent while the player was muted.
        Assert.Equal(["second"], Read(0, toAll: true));

        void Mute(bool isMuted) => worlds.In(0, () =>
        {
            RelayPlayer player = RelayNetwork.Client.Room!.Players[1];
            if (isMuted)
                ChatManager.Instance.Mute(player);
            else
                ChatManager.Instance.Unmute(player);
            return true;
        });
    }

    [Fact]
    public void A_message_that_the_services_refuse_stays_in_its_line()
    {
        worlds.In(0, static () =>
        {
            FoxieVorn.Instance!.Send(new FoxieMessage(FoxieTypes.RoomNotice) { ["room"] = "" });   // who is in no match has nobody to talk to
            return true;
        });
        Write(0, "too much", toAll: true);
        Wait(() => Lines(0).Length > 0);
        // The field keeps the words so they can be sent again, and the only line on the screen is
        // the notice.
        Assert.Equal("too much", worlds.In(0, static () => Screen.Owner.GetBelow<TextField>()!.Value));
        Assert.Equal([worlds.In(0, static () => LocalizedTerms.Chat.NotSent)], Lines(0));
    }

    /// <summary>
    /// Instance belongs to the world that is entered, so this must be asked inside worlds.In.
    /// </summary>
    static ChatView Screen => GameController.Instance!.GameView.GetView<ChatView>();

    bool Everywhere(Func<bool> check) => Enumerable.Range(0, Players).All(i => worlds.In(i, check));

    /// <summary>Nobody reads a message before it comes back from the services, not even its sender.</summary>
    void Say(int speaker, string text, bool toAll)
    {
        string words = RichTextStripper.Strip(text);
        // With the answers held back, a line that shows up within the next 0.3 s can only have
        // been put there by a client itself.
        services.Hold();
        Write(speaker, text, toAll);
        worlds.Run(0.3);
        Assert.DoesNotContain(words, Enumerable.Range(0, Players).SelectMany(Lines));
        services.Release();
        Wait(() => Lines(speaker).Contains(words));

        // Answers come in order: whoever has one to a later question has got all that was said before.
        Task[] answers = [.. Enumerable.Range(0, Players).Select(i => worlds.In(i, static () => FoxieVorn.Instance!.GetConversations()))];
        // Without this a later check that somebody did not get a message could pass just because
        // it was still on its way.
        Wait(() => answers.All(static answer => answer.IsCompletedSuccessfully));
    }

    void Write(int speaker, string text, bool toAll)
    {
        var keys = (ScriptedInput)worlds[speaker].Input.Source;
        if (worlds.In(speaker, static () => !Screen.IsVisible))
        {
            // As on a real keyboard, the key that opens the chat also types its letter. If that
            // slipped into the field, the line would read "mhello" and Say would never find its
            // words.
            keys.Type("m");
            Press(Key.M);
        }

        // The audience is chosen before Enter, which sends to whatever is set at that moment.
        worlds.In(speaker, () => Screen.Owner.GetBelow<BooleanButtonGroup>()!.Value = toAll);
        keys.Type(text);
        Press(Key.Enter);

        // Runs the worlds between down and up, so that both are noticed as separate steps.
        void Press(Key key)
        {
            keys.Press(key);
            worlds.Run(0.05);
            keys.Release(key);
            worlds.Run(0.05);
        }
    }

    /// <summary>The services need real time.</summary>
    void Wait(Func<bool> condition) => worlds.RunUntil(
        () =>
        {
            // Waits for the services at each step, so the simulated 60 s do not rush past before a
            // real answer can come.
            services.WaitForNews();
            return condition();
        },
        seconds: 60);

    string[] Read(int reader, bool toAll) => worlds.In(reader, () =>
    {
        // The view must be open and set to the wanted audience first, because Lines only collects
        // what the list holds at present.
        Screen.Show();
        Screen.Owner.GetBelow<BooleanButtonGroup>()!.Value = toAll;
        return Lines(reader);
    });

    /// <summary>The words on the screen, without who said them.</summary>
    string[] Lines(int reader) => worlds.In(reader, static () => Screen.Owner.FindBelow("Messages")!.GetAllBelow<Text>()
        .Where(static text => text.Owner.Name == "Line").Select(static text => text.Value).ToArray());
}
