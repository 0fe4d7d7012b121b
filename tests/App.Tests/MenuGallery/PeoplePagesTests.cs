/*
 * Exercises the gallery pages where players meet others: conversations, the lobby with its maps,
 * and friend requests. A test opens a page in a TestScreen, waits until the controller or an
 * expected text is there, and then acts through clicks, direct calls, pushed messages or prepared
 * answers in InventedServices.Current. Until and Step let game time pass before a result is read.
 * The controllers are reached through static instances, so they are looked up only once the screen
 * exists.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

public sealed class PeoplePagesTests
{
    [Fact]
    public void What_is_half_written_waits_in_its_own_conversation()
    {
        const string draft = "half a thou";
        using TestScreen screen = OpenTalk();
        // Read before the first switch, because the selected row changes with the partner and the
        // name is needed to come back.
        string first = Talk!.Row!.Friend.Name;
        TextField field = Talk.Owner.FindBelow("Field")!.Require<TextField>();
        field.Value = draft;
        Choose("Clara");
        Assert.Equal("", field.Value);
        Choose(first);
        Assert.Equal(draft, field.Value);

        void Choose(string partner)
        {
            ChatScrollView talks = MessagesController.Instance!.Owner.GetBelow<ChatScrollView>()!;
            talks.SelectIndex(talks.Items.ToList().FindIndex(row => row.Friend.Name == partner));
            screen.Step(2);
        }
    }

    /// <summary>Whoever opens a talk while somebody writes gets the newest message with the page, and by itself.</summary>
    [Fact]
    public void What_comes_twice_stands_there_once()
    {
        using TestScreen screen = OpenTalk();
        // Both messages carry id 9, which is what marks the second as a repetition. The later one
        // with id 10 is a signal: once "yes" is shown, the repetition has had its turn, and
        // counting sooner could pass too early.
        Say("now?", 9);
        Say("now?", 9);
        Say("yes", 10);
        screen.Until(() => Lines().Any(static line => line.Contains("yes", StringComparison.Ordinal)), 5);
        Assert.Single(Lines(), static line => line.Contains("now?", StringComparison.Ordinal));
        Assert.Single(Lines(), "Today");

        static void Say(string text, long id) => InventedServices.Current!.Push(
            new FoxieMessage(FoxieTypes.ChatMessage) { ["message"] = new ChatMessageText(InventedProfile.Player("Greta"), text, DateText.NowUnixMillis(), id).Write() });

        // The whole talk is one Text, so its lines are split to be counted, the "Today" heading
        // among them.
        static string[] Lines() => Talk!.Owner.FindBelow("Text")!.Require<Text>().Value.Split('\n');
    }

    [Fact]
    public void Whatever_leads_out_of_the_lobby_asks_first()
    {
        using var screen = new TestScreen("Gallery Lobby");
        screen.Until(static () => LobbyController.Instance is { IsOpen: true }, 10);
        screen.Click("Profile");
        screen.Until(() => screen.Shows("Leave the lobby?"), 5);
        screen.Click("Stay");
        // Time for a lobby that closes late to be noticed.
        screen.Step(30);
        Assert.True(LobbyController.Instance!.IsOpen);
    }

    [Fact]
    public void A_talk_of_a_whole_evening_keeps_its_newest_lines()
    {
        using var screen = new TestScreen("Gallery Lobby");
        screen.Until(static () => LobbyController.Instance is { IsOpen: true }, 10);
        for (int i = 1; i <= 300; i++)
            FoxieVorn.Instance!.LobbyChatReceived.Invoke(new LobbyChatMessage(InventedProfile.Own, $"line {i}", 0));
        string[] lines = LobbyController.Instance!.Owner.FindBelow("Chat")!.FindBelow("Text")!.Require<Text>().Value.Split('\n');
        // Of 300 lines between 100 and 200 may remain, so old ones must go without the talk
        // shrinking to almost nothing.
        Assert.InRange(lines.Length, 100, 200);
        Assert.EndsWith("line 300", lines[^1], StringComparison.Ordinal);
    }

    [Fact]
    public void A_lobby_plays_on_one_map_at_least()
    {
        using var screen = new TestScreen("Gallery Lobby maps");
        screen.Until(() => screen.World.FindComponent<LevelSelectDialog>() != null, 10);
        object? chosen = null;
        InventedServices.Current!.Answers[FoxieTypes.SetLobbyProperty] = request =>
        {
            // Keeps the value sent; until a request has come, chosen stays null and the wait below
            // goes on.
            chosen = request["value"];
            return [];
        };
        LevelDefinition first = LevelCatalog.ForMode(GameModeNames.Deathmatch)[0];
        // Whatever this click does to the selection, the request must still name exactly this one
        // map.
        screen.World.FindComponent<LevelSelectDialog>()!.Owner.FindBelow(first.Name)!.Require<Button>().OnPointerClick(null!);
        screen.Click("Choose these");
        screen.Until(() => chosen != null, 5);
        Assert.Equal([first.Name], Assert.IsType<List<object?>>(chosen));
    }

    [Fact]
    public void Who_was_answered_leaves_the_list_of_requests()
    {
        using var screen = new TestScreen("Gallery Friend requests");
        screen.Until(() => screen.Shows("Marlow"), 10);
        InventedServices.Current!.Answers[FoxieTypes.AddFriend] = static _ =>
        {
            // Swapped inside the answer, so that a list fetched before the click still holds
            // Marlow and one fetched after the acceptance is empty.
            InventedServices.Current!.Answers[FoxieTypes.GetFriends] = static _ => new FoxieMessage { ["list"] = Array.Empty<string>() };
            return new FoxieMessage { ["status"] = (int)RelationshipStatus.Friend };
        };
        screen.Click("Accept");
        screen.Until(() => !screen.Shows("Marlow"), 5);
    }

    static TestScreen OpenTalk()
    {
        var screen = new TestScreen("Gallery Conversations");
        // Ready means that a conversation is selected and LastId has dropped below long.MaxValue;
        // a test that went on sooner could find no Row.
        screen.Until(static () => Talk is { Row: not null, LastId: < long.MaxValue }, 10);
        return screen;
    }

    /// <summary>
    /// Looked up anew at each use, and null as long as there is no controller.
    /// </summary>
    static ChatMessagesView? Talk => MessagesController.Instance?.Owner.GetBelow<ChatMessagesView>();
}
