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

/// <summary>Four players with real screens and keys. The test is the services, which hand every message to the whole room.</summary>
public sealed class ChatTests : IDisposable
{
    const int Players = 4;

    readonly RelayWorlds worlds = new(Players);
    readonly ScriptedServices[] services = [.. Enumerable.Range(0, Players).Select(static _ => new ScriptedServices())];

    public ChatTests()
    {
        for (int i = 0; i < Players; i++)
        {
            var player = new MatchVisitor(worlds, i);
            ScriptedServices server = services[i];
            player.EnterAndPlay();
            player.In(() =>
            {
                GameController.Instance!.PlayerControls.SetSourceType(InputSourceType.Keyboard);   // they stand still and talk
                FoxieVorn.Install(server.Open, new ServicesLogIn("test", i + 1)).Connect();
                return true;
            });
            worlds.RunUntil(() => server.LogIns == 1, seconds: 1);
            server.LetIn($"{i}");
        }

        worlds.RunUntil(() => Everywhere(static () => RelayNetwork.Client.Room!.Players.All(static player => player.HasTeam() && !player.IsDead())), seconds: 10);
    }

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void Each_screen_shows_what_its_player_may_read()
    {
        var sides = Enumerable.Range(0, Players).ToLookup(i => worlds.In(i, static () => GameController.LocalTeam));
        var (alive, dead) = (sides[Team.Ct].First(), sides[Team.Ct].Last());
        var (enemy, otherEnemy) = (sides[Team.Tr].First(), sides[Team.Tr].Last());
        Everywhere(() =>
        {
            RelayNetwork.Client.Room!.Players.First(player => player.UserId == $"user{dead}").SetHealth(0);
            return true;
        });

        Say(alive, "hello", toAll: true);
        Say(dead, "he is behind the door", toAll: true);
        Say(enemy, "a <b>secret</b>", toAll: false);
        Say(alive, "to B", toAll: false);
        Say(dead, "watch out", toAll: false);
        Say(otherEnemy, "hi", toAll: true);

        Assert.Equal(["hello", "hi"], Read(alive, toAll: true));
        Assert.Equal(["hello", "he is behind the door", "hi"], Read(dead, toAll: true));
        Assert.Equal(["hello", "hi"], Read(enemy, toAll: true));
        Assert.Equal(["to B"], Read(alive, toAll: false));
        Assert.Equal(["to B", "watch out"], Read(dead, toAll: false));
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
        Write(0, "too much", toAll: true);
        Answer(0, refuse: true);
        Assert.Equal("too much", worlds.In(0, static () => Screen.Owner.GetBelow<TextField>()!.Value));
        Assert.Equal([worlds.In(0, static () => LocalizedTerms.Chat.NotSent)], Lines(0));
    }

    static ChatView Screen => GameController.Instance!.GameView.GetView<ChatView>();

    bool Everywhere(Func<bool> check) => Enumerable.Range(0, Players).All(i => worlds.In(i, check));

    /// <summary>Nobody reads a message before it comes back from the services, not even its sender.</summary>
    void Say(int speaker, string text, bool toAll)
    {
        FoxieMessage message = Write(speaker, text, toAll);
        Assert.Equal(text, message.FindText("text"));
        Assert.DoesNotContain(RichTextStripper.Strip(text), Enumerable.Range(0, Players).SelectMany(Lines));
        foreach (ScriptedServices server in services)
            server.Push(new FoxieMessage(FoxieTypes.MatchChatMessage) { ["id"] = $"user{speaker}", ["text"] = text, ["team"] = message.FindNumber("team") });
        Answer(speaker, refuse: false);
    }

    /// <returns>What the services got.</returns>
    FoxieMessage Write(int speaker, string text, bool toAll)
    {
        services[speaker].Messages.Clear();
        var keys = (ScriptedInput)worlds[speaker].Input.Source;
        if (worlds.In(speaker, static () => !Screen.IsVisible))
        {
            keys.Type("m");
            Press(Key.M);
        }

        worlds.In(speaker, () => Screen.Owner.GetBelow<BooleanButtonGroup>()!.Value = toAll);
        keys.Type(text);
        Press(Key.Enter);
        worlds.RunUntil(() => services[speaker].Types.Contains(FoxieTypes.MatchChat), seconds: 1);
        return services[speaker].Messages.Single(static message => message.Type == FoxieTypes.MatchChat);

        void Press(Key key)
        {
            keys.Press(key);
            worlds.Run(0.05);
            keys.Release(key);
            worlds.Run(0.05);
        }
    }

    void Answer(int speaker, bool refuse)
    {
        var answer = new FoxieMessage(FoxieTypes.MatchChat) { [FoxieMessage.RequestIdKey] = services[speaker].Messages[^1].RequestId };
        if (refuse)
            answer[FoxieMessage.ErrorKey] = 429;
        services[speaker].Push(answer);
        worlds.Run(0.1);
    }

    string[] Read(int reader, bool toAll) => worlds.In(reader, () =>
    {
        Screen.Show();
        Screen.Owner.GetBelow<BooleanButtonGroup>()!.Value = toAll;
        return Lines(reader);
    });

    /// <summary>The words on the screen, without who said them.</summary>
    string[] Lines(int reader) => worlds.In(reader, static () => Screen.Owner.FindBelow("Messages")!.GetAllBelow<Text>()
        .Where(static text => text.Owner.Name == "Line").Select(static text => text.Value).ToArray());
}
