using Quorvane.Engine;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Friends;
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
        Say("now?", 9);
        Say("now?", 9);
        Say("yes", 10);
        screen.Until(() => Lines().Any(static line => line.Contains("yes", StringComparison.Ordinal)), 5);
        Assert.Single(Lines(), static line => line.Contains("now?", StringComparison.Ordinal));

        static void Say(string text, long id) => InventedServices.Current!.Push(
            new FoxieMessage(FoxieTypes.ChatMessage) { ["message"] = new ChatMessageText(InventedProfile.Player("Greta"), text, 0, id).Write() });

        static string[] Lines() => Talk!.Owner.FindBelow("Text")!.Require<Text>().Value.Split('\n');
    }

    static TestScreen OpenTalk()
    {
        var screen = new TestScreen("Gallery Conversations");
        screen.Until(static () => Talk is { Row: not null, LastId: < long.MaxValue }, 10);
        return screen;
    }

    static ChatMessagesView? Talk => MessagesController.Instance?.Owner.GetBelow<ChatMessagesView>();
}
