/*
 * Checks the order of friends, the life of a notice and the lines of a talk, with friends built by
 * Make and no service behind them. The notice tests move the world's clock with ui.Run and look at
 * what is visible before and after four seconds. The talk test gives the view ready answers
 * through its delegates and reads back the one text that holds all lines.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Menu;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

public sealed class PeopleTests : IDisposable
{
    readonly UiFixture ui = new();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Friends_who_are_there_stand_above_those_who_are_away_and_all_others()
    {
        Friend[] friends =
        [
            Make("Alice", OnlineStatus.StateOnline), Make("Zoe", OnlineStatus.StateOffline), Make("bob", OnlineStatus.StateOnline), Make("Dora", OnlineStatus.StateAway),
            Make("Carl", OnlineStatus.StateOnline), Make("Xaver", OnlineStatus.StateBusy), Make("Ada", OnlineStatus.StateOffline),
        ];
        // Away stands above busy, and offline comes last. Within one state the names run backwards
        // with small letters above capitals, so bob, Carl, Alice is the expected order.
        Assert.Equal(["bob", "Carl", "Alice", "Dora", "Xaver", "Zoe", "Ada"], friends.OrderDescending(FriendOrder.Instance).Select(friend => friend.Name));
    }

    [Fact]
    public void A_notice_that_takes_the_place_of_another_has_its_own_four_seconds()
    {
        NotificationView notice = NotificationView.Add(ui.Root);
        notice.ShowFriendRequest(Make("Vesna", OnlineStatus.StateOnline));
        ui.Run(3);
        notice.ShowLobbyInvite(new LobbyInvite("1", Make("Greta", OnlineStatus.StateOnline), 0));
        // It is now six seconds after the first notice but three after the second, so an inherited
        // clock would have hidden it; 1.5 seconds more pass its own four.
        ui.Run(3);
        Assert.True(notice.IsVisible && ui.Shows("Greta") && !ui.Shows("Vesna"));
        ui.Run(1.5f);
        Assert.False(notice.IsVisible);
    }

    /// <summary>As the HUD is while its player is dead: nobody reads in the next life what was news in the last.</summary>
    [Fact]
    public void What_was_told_grows_old_while_it_is_hidden()
    {
        NotificationView notice = NotificationView.Add(ui.Root.AddElement("Hud", Rectangle.Fill()));
        notice.ShowFriendRequest(Make("Vesna", OnlineStatus.StateOnline));
        ui.Run(1);
        notice.Owner.Parent!.Active = false;
        ui.Run(6);
        // Seven seconds have gone by, one of them in sight. If only active frames counted, three
        // seconds would still be left here.
        notice.Owner.Parent!.Active = true;
        ui.Step();
        Assert.False(notice.IsVisible);
    }

    [Fact]
    public void Only_a_click_on_the_notice_itself_leads_on_and_only_to_what_it_says()
    {
        var opened = new List<string>();
        NotificationView notice = NotificationView.Add(ui.Root);
        Show("Vesna");
        ui.Click(notice.Owner.FindChild("Close")!);
        Assert.False(notice.IsVisible);

        Show("Greta");
        ui.Click(notice.Owner);
        Assert.False(notice.IsVisible);
        // Close has hidden the first notice without running its action, so Vesna is missing.
        Assert.Equal(["Greta"], opened);

        notice.ShowMessage(Make("David", OnlineStatus.StateOnline), "hello");   // nobody has said where this one leads
        ui.Step();
        ui.Click(notice.Owner);
        // Greta's action must not run a second time for a message that came without one.
        Assert.Equal(["Greta"], opened);

        void Show(string name)
        {
            notice.ShowMessage(Make(name, OnlineStatus.StateOnline), "hello");
            notice.SetClickAction(() => opened.Add(name));
            ui.Step();
        }
    }

    /// <summary>The last talk was of the same day, and its lines are gone.</summary>
    [Fact]
    public void Each_talk_tells_its_own_day_also_below_a_line_that_could_not_be_sent()
    {
        Friend vesna = Make("Vesna", OnlineStatus.StateOnline), greta = Make("Greta", OnlineStatus.StateOnline);
        // Both talks are stamped with the present time, so they share a day, and a day remembered
        // from Vesna's talk would leave out the heading in Greta's.
        FriendChatMessage Say(Friend sender, long id) => new() { Id = id, Sender = sender, Text = "hello", Time = DateText.NowUnixMillis() };
        var talk = ui.Root.AddElement("Talk", Rectangle.Fill()).Add(new ChatMessagesView
        {
            Load = (row, _) => Task.FromResult(row.Friend == vesna ? [Say(vesna, 1)] : Array.Empty<FriendChatMessage>()),
            PageSize = 20,
            Send = static (_, _) => { },
            AnswerInvite = static (_, _) => { },
            Left = static () => { },
        });
        talk.Build(new Nobody());
        talk.ShowConversation(new ChatRow(new ChatUser(vesna, "", 0, 0)), "");
        ui.Step();
        Assert.Equal([LocalizedTerms.Dates.Today, "Vesna  hello"], Lines());

        talk.ShowConversation(new ChatRow(new ChatUser(greta, "", 0, 0)), "");
        ui.Step();
        talk.AppendNotice("Not sent");
        talk.AppendMessage(Say(greta, 2));
        Assert.Equal(["Not sent", LocalizedTerms.Dates.Today, "Greta  hello"], Lines());

        // Whatever follows hello in a line is cut off, so the comparison does not depend on it; a
        // line without the word passes whole.
        string[] Lines() => [.. talk.Owner.FindBelow("Messages")!.FindBelow("Text")!.Require<Text>().Value.Split('\n').Select(static line => line.Split("hello")[0] + (line.Contains("hello", StringComparison.Ordinal) ? "hello" : ""))];
    }

    static Friend Make(string name, OnlineStatus status) => new(new VornPlayer(name, name, name, "", null) { Status = new PlayerStatus(status) });

    sealed class Nobody : FriendActionListener
    {
        public void OnActionExecuted(FriendAction action, Friend friend)
        {
        }
    }
}
