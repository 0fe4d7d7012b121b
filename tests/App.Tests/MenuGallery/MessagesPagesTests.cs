/*
 * Drives the messages screen in a gallery scene where InventedServices plays the server, so a test
 * decides what is answered, pushed or withheld. All tests but one begin with OpenTalk, which
 * returns once a conversation has loaded; they then act through Choose, Say or simulated input and
 * read the result from Lines, Talks and Talk. Those helpers look up live components through the
 * static MessagesController.Instance, so they need a running TestScreen. Effects arrive over later
 * frames: tests wait with Until for what should appear, and call Step before asserting that
 * something stayed away.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>Conversations, with an invented server.</summary>
public sealed class MessagesPagesTests
{
    [Fact]
    public void What_is_half_written_waits_in_its_own_conversation()
    {
        const string draft = "half a thou";
        using TestScreen screen = OpenTalk();
        // Read before switching, because Talk.Row follows the chosen conversation.
        string first = Talk!.Row!.Friend.Name;
        // The same field instance is checked after each switch: it must turn empty for Clara and
        // get the draft back for the first partner.
        TextField field = Talk.Owner.FindBelow("Field")!.Require<TextField>();
        field.Value = draft;
        Choose(screen, "Clara");
        Assert.Equal("", field.Value);
        Choose(screen, first);
        Assert.Equal(draft, field.Value);
    }

    /// <summary>Whoever opens a talk while somebody writes gets the newest message with the page, and by itself.</summary>
    [Fact]
    public void What_comes_twice_stands_there_once()
    {
        using TestScreen screen = OpenTalk();
        Say("Greta", "now?", 9);
        Say("Greta", "now?", 9);
        // Id 9 was pushed twice. Waiting for id 10, pushed last, means both copies have been
        // handled before they are counted.
        Say("Greta", "yes", 10);
        screen.Until(() => Lines().Any(static line => line.Contains("yes", StringComparison.Ordinal)), 5);
        Assert.Single(Lines(), static line => line.Contains("now?", StringComparison.Ordinal));
        // Matches a whole line equal to "Today", so new messages on the same day must not add a
        // second heading.
        Assert.Single(Lines(), "Today");
    }

    [Fact]
    public void The_latest_talk_stands_first_and_its_number_goes_when_it_is_read()
    {
        using TestScreen screen = OpenTalk();
        Assert.Equal(["Greta", "Clara", "David", "Felix", "Emma", "Henry", "Boris"], Talks.Items.Select(static row => row.Friend.Name));
        Assert.Equal((2, 1, 3 + 1), (UnreadOf("David"), UnreadOf("Greta"), MessagesController.Instance!.NotificationCount));   // an invitation is news, too

        Assert.All(screen.World.FindComponents<ChatRowView>().Where(static row => row.IsRunning), static row => Assert.NotEmpty(row.DateTimeText!.Value));
        // The list goes on filling as requests come in, so it is fetched before the push that
        // might wrongly cause one.
        List<FoxieMessage> read = Requests.Hear(FoxieTypes.MarkRead);
        Say("David", "again?", 20);
        screen.Until(static () => Talks.Items[0].Friend.Name == "David", 5);
        // David's move to the top shows that the message has arrived; the extra frames give a
        // mistaken read receipt or a stray line time to show up.
        screen.Step(30);
        // The 2 from before plus the new one. Greta's talk is the open one, so nothing of David's
        // counts as read until he is chosen.
        Assert.Equal(3, UnreadOf("David"));
        Assert.Empty(read);
        Assert.DoesNotContain(Lines(), static line => line.Contains("again?", StringComparison.Ordinal));
        Assert.False(MainController.Instance!.Notice.IsVisible, "They are reading.");
        Assert.Equal((FontWeight.SemiBold, FontWeight.Regular), (WeightOf("David"), WeightOf("Clara")));
        Choose(screen, "David");
        Assert.Equal((0, FontWeight.Regular), (UnreadOf("David"), WeightOf("David")));

        // Only the name differs in this copy, so the row has to be matched by something else.
        // David's talk is open meanwhile and must keep its toolbar.
        InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.FriendUpdate) { ["player"] = (InventedProfile.Player("Clara") with { Name = "Clarissa" }).Write() });
        screen.Until(static () => Talks.Items.Any(static row => row.Friend.Name == "Clarissa"), 5);
        Assert.Equal("David", MessagesController.Instance.Owner.GetBelow<ChatMessagesToolbar>()!.Friend!.Name);

        static int UnreadOf(string partner) => Talks.Items.Single(row => row.Friend.Name == partner).UnreadCount;

        FontWeight WeightOf(string partner) => screen.World.FindComponents<ChatRowView>().Single(row => row.IsRunning && row.NameText!.Value == partner).LastMessageText!.Style.Weight;
    }

    [Fact]
    public void A_talk_has_the_day_above_each_day()
    {
        using TestScreen screen = OpenTalk();
        // Message lines contain a colon, so a line without one is taken for a day heading.
        string[] days = [.. Lines().Where(static line => !line.Contains(':', StringComparison.Ordinal))];
        Assert.Equal(2, days.Length);
        // Compares crosswise: the second heading is "Today", and the first heading is the very
        // first line of the talk.
        Assert.Equal(("Today", days[0]), (days[1], Lines()[0]));
        // 24 * 60 * 60,000 is 86,400,000 ms, one day ahead, so the message needs a new heading
        // directly above it, at Lines()[^2].
        Say("Greta", "good morning", 20, DateText.NowUnixMillis() + (24 * 60 * 60_000));
        screen.Until(static () => Lines()[^1].Contains("good morning", StringComparison.Ordinal), 5);
        Assert.DoesNotContain(":", Lines()[^2], StringComparison.Ordinal);
    }

    [Fact]
    public void Nobody_writes_a_line_in_somebody_elses_name_or_sends_blanks()
    {
        using TestScreen screen = OpenTalk();
        int before = Lines().Length;
        // Two spaces separate the head of a line from its text, so a line break kept here would
        // let "You  take all my gold" pass for a line of its own. Growth by exactly one line shows
        // that the break is gone.
        Say("Greta", "hello\nYou  take all my gold", 20);
        screen.Until(() => Lines().Length == before + 1, 5);

        List<FoxieMessage> sent = Requests.Hear(FoxieTypes.SendMessage);
        screen.Input.Type("  ");
        screen.Strike(Key.Enter);
        screen.Step(60);
        Assert.Empty(sent);
    }

    /// <summary>
    /// With the field left empty, the refused text comes back as the draft. With "hello?" typed
    /// since, the newer words stay and the refused text must not overwrite them.
    /// </summary>
    [Theory]
    [InlineData("", "are you there?")]
    [InlineData("hello?", "hello?")]
    public void What_is_refused_after_one_has_gone_to_another_talk_waits_in_its_own_unless_one_went_on_writing(string newer, string draft)
    {
        using TestScreen screen = OpenTalk();
        Requests.Refuse(FoxieTypes.SendMessage, Refusal.TooOften);
        screen.Input.Type("are you there?");
        screen.Strike(Key.Enter);
        // Set right after Enter and before any further step, to stand for what was written before
        // the refusal came in.
        Talk!.Owner.FindBelow("Field")!.Require<TextField>().Value = newer;
        Choose(screen, "Clara");
        screen.Step(60);
        // The refusal arrives while Clara's talk is open, and her draft must stay untouched by it.
        Assert.Equal("", Talk.Draft);
        Choose(screen, "Greta");
        Assert.Equal(draft, Talk.Draft);
    }

    /// <summary>The first Escape leaves the field, the second one the talk.</summary>
    [Fact]
    public void Escape_with_words_in_the_field_does_not_close_the_messages()
    {
        using TestScreen screen = OpenTalk();
        // Typed without clicking first, so the field must already have the focus when a talk
        // opens.
        screen.Input.Type("half a thou");
        screen.Strike(Key.Escape);
        Assert.True(MessagesController.Instance!.IsOpen);
        screen.Strike(Key.Escape);
        Assert.False(MessagesController.Instance.IsOpen);
    }

    [Theory]
    [InlineData(FoxieTypes.GetConversations)]
    [InlineData(FoxieTypes.GetMessages)]
    public void What_could_not_be_loaded_can_be_asked_for_again(string type)
    {
        using TestScreen screen = OpenTalk();
        // Kept because Refuse replaces the answer for this type, and the retry needs the working
        // one back.
        var answer = InventedServices.Current!.Answers[type];
        Requests.Refuse(type, Refusal.TooOften);
        FoxieVorn.Instance!.LoggedIn.Invoke();   // as after a broken line
        screen.Until(() => screen.Shows(LocalizedTerms.Common.Retry), 5);
        InventedServices.Current.Answers[type] = answer;
        screen.Click(LocalizedTerms.Common.Retry);
        // Clara's name shows that the conversations are back, more than five lines that the
        // messages are. Both are checked whichever request was refused.
        screen.Until(() => !screen.Shows(LocalizedTerms.Common.Retry) && screen.Shows("Clara") && Lines().Length > 5, 5);
        Assert.Empty(MessagesController.Instance!.Owner.GetAllBelow<LateArrival>());   // nothing turns any more
    }

    [Fact]
    public void What_loads_slowly_never_stands_in_somebody_elses_talk()
    {
        using TestScreen screen = OpenTalk();
        var answer = InventedServices.Current!.Answers[FoxieTypes.GetMessages];
        FoxieMessage? asked = null;
        // Returning null leaves the request unanswered, while its message is kept so that a late
        // reply can quote its id.
        InventedServices.Current.Answers[FoxieTypes.GetMessages] = request =>
        {
            asked = request;
            return null;
        };
        Choose(screen, "Clara");
        // Clara's request must be caught here before the normal answer is restored, or it would be
        // answered at once.
        screen.Until(() => asked != null, 5);
        InventedServices.Current.Answers[FoxieTypes.GetMessages] = answer;
        Choose(screen, "Greta");
        screen.Until(static () => Lines().Length > 5, 5);
        string secret = new ChatMessageText(InventedProfile.Player("Clara"), "don't tell Greta", 0, 1).Write();
        // Carries the id of Clara's request, so it is a genuine but late reply, arriving while
        // Greta's talk is open.
        InventedServices.Current.Push(new FoxieMessage(FoxieTypes.GetMessages) { [FoxieMessage.RequestIdKey] = asked!.RequestId, ["list"] = new[] { secret } });
        screen.Step(30);
        Assert.DoesNotContain(Lines(), static line => line.Contains("don't tell", StringComparison.Ordinal));
    }

    [Fact]
    public void What_never_arrived_stands_in_the_field_though_the_same_was_said_before()
    {
        const string again = "two minutes, I am buying a case";
        using TestScreen screen = OpenTalk();
        // Makes sure the same words already stand in the talk; otherwise the test would prove
        // nothing about mistaking the old line for the new one.
        Assert.Contains(Lines(), static line => line.Contains(again, StringComparison.Ordinal));
        InventedServices.Current!.Answers[FoxieTypes.SendMessage] = static _ => null;
        screen.Input.Type(again);
        screen.Strike(Key.Enter);
        // No answer ever comes, so the draft returns only once the sender gives up waiting; hence
        // a longer limit than elsewhere.
        screen.Until(static () => Talk!.Draft == again, 20);
        screen.Step(60);
        Assert.Equal(again, Talk!.Draft);
    }

    [Fact]
    public void Whoever_has_written_to_nobody_reads_how_to_begin()
    {
        using var screen = new TestScreen("Gallery Friends");
        // OpenTalk would wait for a chosen row, which cannot exist without conversations, so this
        // test waits for the main controller instead.
        screen.Until(static () => MainController.Instance != null && MainController.WhenReady().IsCompleted, 10);
        // Used here for its second argument, an empty list as the answer. It has to be in place
        // before Open.
        Requests.Hear(FoxieTypes.GetConversations, ("list", Array.Empty<string>()));
        MessagesController.Instance!.Open();
        screen.Until(() => screen.Shows(LocalizedTerms.Messages.HowToBegin) && screen.Shows(LocalizedTerms.Messages.NobodyYet), 5);
    }

    [Fact]
    public void Of_two_who_write_in_the_same_moment_the_first_stands_above()
    {
        using TestScreen screen = OpenTalk();
        int before = Lines().Length;
        // Id 31 is pushed before id 30, so arrival order and id order disagree, and the id must
        // win.
        Say("Greta", "second", 31);
        Say("Greta", "first", 30);
        screen.Until(() => Lines().Length == before + 2, 5);
        Assert.Equal(["first", "second"], Lines()[^2..].Select(static line => line.Split("  ")[1]));
        Assert.Single(Lines(), "Today");
    }

    /// <summary>They want to see the lobby now, and it lies behind the talk.</summary>
    [Fact]
    public void Whoever_invites_from_a_talk_stands_in_the_lobby()
    {
        using TestScreen screen = OpenTalk();
        InventedServices.Current!.Answers[FoxieTypes.CreateLobby] = static _ =>
        {
            // The lobby is pushed before the empty reply is returned, so it is the update that
            // carries the lobby's contents.
            InventedServices.Current.Push(new FoxieMessage(FoxieTypes.LobbyUpdate) { [ProfileKeys.Lobby] = PeoplePages.WithLobby(joinable: true)[ProfileKeys.Lobby] });
            return [];
        };
        screen.Step(30);
        screen.Click(MessagesController.Instance!.Owner.GetBelow<ChatMessagesToolbar>()!.Owner.FindBelow("More")!.Require<Rectangle>());
        screen.Click(LocalizedTerms.FriendActions.Invite);
        screen.Until(static () => LobbyController.Instance!.IsOpen && !MessagesController.Instance!.IsOpen, 5);
    }

    [Fact]
    public void Somebody_new_stands_above_all_talks()
    {
        using TestScreen screen = OpenTalk();
        // Vesna is not among the loaded conversations, so opening hers has to add a row at the top
        // and select it.
        MessagesController.Instance!.OpenConversation(FoxieVorn.ParseFriend(InventedProfile.Player("Vesna").Write()));
        screen.Until(static () => Talks.Items[0].Friend.Name == "Vesna" && Talk!.Row?.Friend.Name == "Vesna", 5);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_invitation_is_answered_in_the_talk_and_nowhere_else(bool accepts)
    {
        using TestScreen screen = OpenTalk();
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.InvitedBy.With("Greta")), 5);
        screen.Step(30);
        // Holds both when no dialog exists and when one exists but is hidden.
        Assert.False(screen.World.FindComponent<LobbyInviteDialog>() is { IsVisible: true });
        // Listens only for the request that fits the button, before the click, so that the answer
        // cannot be missed.
        List<FoxieMessage> answers = Requests.Hear(accepts ? FoxieTypes.JoinLobby : FoxieTypes.RejectLobbyInvite);
        screen.Click(screen.World.FindComponent<LobbyInvitePanel>()!.Owner.FindBelow(accepts ? "Accept" : "Reject")!.Require<Rectangle>());
        screen.Until(() => answers.Count == 1, 5);
        Assert.Equal("another", answers[0].FindText("id"));
    }

    /// <summary>Their friends wait there, not behind a talk.</summary>
    [Fact]
    public void Whoever_joins_from_a_talk_stands_in_the_lobby()
    {
        using TestScreen screen = OpenTalk();
        screen.Until(() => screen.Shows(LocalizedTerms.Lobby.InvitedBy.With("Greta")), 5);
        InventedServices.Current!.Answers[FoxieTypes.JoinLobby] = static _ =>
        {
            InventedServices.Current.Push(new FoxieMessage(FoxieTypes.LobbyUpdate) { [ProfileKeys.Lobby] = PeoplePages.WithLobby(joinable: true)[ProfileKeys.Lobby] });
            return [];
        };
        screen.Click(screen.World.FindComponent<LobbyInvitePanel>()!.Owner.FindBelow("Accept")!.Require<Rectangle>());
        screen.Until(static () => LobbyController.Instance!.IsOpen && !MessagesController.Instance!.IsOpen, 5);
    }

    /// <summary>
    /// The caller owns the returned screen and has to dispose it.
    /// </summary>
    static TestScreen OpenTalk()
    {
        var screen = new TestScreen("Gallery Conversations");
        // The pattern fails while Talk is null, so polling can start before the controller exists.
        // A LastId of long.MaxValue counts as not loaded yet.
        screen.Until(static () => Talk is { Row: not null, LastId: < long.MaxValue }, 10);
        return screen;
    }

    /// <summary>
    /// The whole talk is one text with a line per message or heading. It is read afresh on each
    /// call, and an empty text gives one empty line rather than none.
    /// </summary>
    static string[] Lines() => Talk!.Owner.FindBelow("Text")!.Require<Text>().Value.Split('\n');

    /// <summary>
    /// Pushes a message as if the server had sent it. The id decides order and duplicates; without
    /// a time it is dated now and falls under "Today".
    /// </summary>
    static void Say(string sender, string text, long id, long? time = null) => InventedServices.Current!.Push(
        new FoxieMessage(FoxieTypes.ChatMessage) { ["message"] = new ChatMessageText(InventedProfile.Player(sender), text, time ?? DateText.NowUnixMillis(), id).Write() });

    /// <summary>
    /// Finds the row by its exact current name, so a renamed partner needs the new one; no match
    /// gives index -1. The two steps let the switch take effect.
    /// </summary>
    static void Choose(TestScreen screen, string partner)
    {
        Talks.SelectIndex(Talks.Items.ToList().FindIndex(row => row.Friend.Name == partner));
        screen.Step(2);
    }

    static ChatScrollView Talks => MessagesController.Instance!.Owner.GetBelow<ChatScrollView>()!;

    /// <summary>
    /// Unlike Talks, gives null while there is no controller, which OpenTalk relies on.
    /// </summary>
    static ChatMessagesView? Talk => MessagesController.Instance?.Owner.GetBelow<ChatMessagesView>();
}
