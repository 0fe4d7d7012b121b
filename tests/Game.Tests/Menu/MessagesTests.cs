/*
 * Plays private messages between two players, 0 and 1, who each have a world of their own in one
 * LobbyParty. A test acts in a player's world through Show, Type and Open, or speaks straight to
 * the services through Say, and then has the party wait until a world shows the result. The static
 * lookups at the top find the controls of the messages page in the current world, so they are read
 * only inside party.Worlds.In. Open comes before Type, because the field belongs to an open talk.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class MessagesTests : IDisposable
{
    /// <summary>
    /// Separators, a backslash, a colour tag and a character of two UTF-16 units: none may be taken
    /// for markup or lost on the way.
    /// </summary>
    const string OddText = "a;b%c#d\\ <color=#FF0000>e</color> 🎯";

    readonly LobbyParty party = new(2);

    public void Dispose() => party.Dispose();

    /// <summary>
    /// Null until a talk stands on the page, which is what Open waits for.
    /// </summary>
    static ScrollArea? Page => MessagesController.Instance!.Owner.FindBelow("Talk")!.GetBelow<ScrollArea>();

    static string[] Lines => Page!.Owner.FindBelow("Text")!.Get<Text>()!.Value.Split('\n');

    static ChatScrollView Talks => MessagesController.Instance!.Owner.GetBelow<ChatScrollView>()!;

    static TextField Field => MessagesController.Instance!.Owner.FindBelow("Talk")!.FindBelow("Field")!.Get<TextField>()!;

    [Fact]
    public void A_long_talk_shows_each_message_once_and_in_order_while_new_ones_come()
    {
        const int before = 45;
        // The speakers take turns: player 1 says the odd numbers, player 0 the even ones.
        for (int i = 1; i <= before; i++)
            Say(i % 2, $"number {i}");
        Open(0, with: 1);
        // Only 20 of the 45 messages are there at first, so the older ones have to be fetched by
        // scrolling up.
        party.Wait(() => Numbers().Length == 20);

        int last = before;
        while (Numbers()[0] > 1)
        {
            int shown = Numbers().Length;
            Say(1, $"number {++last}");
            Show(0, static () => Page!.VerticalPosition = 1);
            // The new message alone would make it shown + 1. With 20 lines before, only 22 or more
            // prove that older ones came as well.
            party.Wait(() => Numbers().Length > shown + 1);
        }

        Type(0, $"number {++last}");
        party.Wait(() => Numbers()[^1] == last);
        // Comparing with the whole range finds a missing, a doubled and a misplaced message at
        // once.
        Assert.Equal(Enumerable.Range(1, last), Numbers());

        // Whatever came while the talk was open was seen, and the server knows.
        party.Wait(() => party.Worlds.In(0, static () => FoxieVorn.Instance!.GetUnreadMessageCount() == 0));

        // Reads the number after "number " up to the next space, so "number 12 x" gives 12. Lines
        // without these words are left out.
        int[] Numbers() => party.Worlds.In(0, static () => Lines.Select(static line => line.Split("number ")).Where(static parts => parts.Length == 2)
            .Select(static parts => int.Parse(parts[1].Split(' ')[0], System.Globalization.CultureInfo.InvariantCulture)).ToArray());
    }

    [Fact]
    public void Words_stand_as_they_were_typed_and_what_is_refused_stands_in_the_field_again()
    {
        Open(0, with: 1);
        Open(1, with: 0);
        Type(0, OddText);
        foreach (int reader in new[] { 0, 1 })
            party.Wait(() => party.Worlds.In(reader, static () => Lines.Any(static line => line.Contains(OddText, StringComparison.Ordinal))));

        party.StopClock();
        for (int i = 0; i < 40; i++)
            Type(0, $"too much {i}");
        // Waits for a refused message to come back into the field, whichever of the 40 it is.
        party.Wait(() => party.Worlds.In(0, static () => Field.Value.StartsWith("too much", StringComparison.Ordinal)));
        Assert.Contains(party.Worlds.In(0, static () => Lines), static line => line.StartsWith("Not sent", StringComparison.Ordinal));
    }

    [Fact]
    public void What_arrived_without_an_answer_does_not_stand_in_the_field_again()
    {
        const string text = "Did it come?";
        Say(0, text);   // the same words from before prove nothing
        Open(0, with: 1);
        party.Wait(() => Sent() == 1);
        party.LoseAnswer(0, () => Type(0, text));
        // The earlier message already counts as one, so only a second line shows that this one
        // arrived although its answer was lost.
        party.Wait(() => Sent() == 2);
        Assert.Equal("", party.Worlds.In(0, static () => Field.Value));

        int Sent() => party.Worlds.In(0, static () => Lines.Count(static line => line.Contains(text, StringComparison.Ordinal)));
    }

    [Fact]
    public void A_partner_is_seen_to_come_and_go()
    {
        for (int i = 0; i < 2; i++)
        {
            // With two players, 1 - i is the other one, so each adds the other before any status
            // is read.
            string other = party.Ids[1 - i];
            party.Do(i, () => FoxieVorn.Instance!.AddFriend(other));
        }

        Open(0, with: 1);
        party.Wait(() => Shows(static () => LocalizedTerms.PlayerStatus.InMenu));
        party.Do(1, LobbyActions.CreateLobby);
        party.Wait(() => Shows(static () => LocalizedTerms.PlayerStatus.InLobby));

        // The status is passed as a function so that its text is looked up in the world of player
        // 0, where it is compared.
        bool Shows(Func<string> status) => party.Worlds.In(0, () => MessagesController.Instance!.Owner.FindBelow("Partner")!.FindBelow("Status")!.Get<Text>()!.Value == status());
    }

    [Fact]
    public void What_is_half_written_outlives_another_look_at_the_talk()
    {
        const string draft = "half a thou";
        Open(0, with: 1);
        Show(0, static () => Field.Value = draft);
        Open(0, with: 1);
        // The page exists since the first Open, so the second may return before the talk is built
        // again. The field is therefore polled, not read once.
        party.Wait(() => party.Worlds.In(0, static () => Field.Value == draft));
    }

    [Fact]
    public void In_a_match_messages_are_read_and_answered_and_nothing_stays_in_the_way()
    {
        party.Gather(guests: 1);
        party.Start();
        party.Wait(() => party.Everywhere(LobbyParty.IsPlaying));
        Show(0, static () => GameController.Instance!.SelectTeam(Team.Ct));
        // The cursor has to be gone first, or seeing it after the messages open would prove
        // nothing.
        party.Wait(() => party.Worlds.In(0, static () => !WantsCursor.IsAnyShown));
        Say(1, "where are you?");
        party.Wait(() => Unread(0) == 1);

        Show(0, static () => World.Current.FindComponent<MatchOverlays>()!.OpenMessages());
        Assert.True(party.Worlds.In(0, static () => WantsCursor.IsAnyShown));
        Open(0, with: 1);
        party.Wait(() => party.Worlds.In(0, static () => Lines.Any(static line => line.Contains("where are you?", StringComparison.Ordinal))));
        party.Wait(() => Unread(0) == 0);
        Type(0, "behind you");
        // Player 1 has not opened the talk, so the answer stays unread there and can be counted.
        party.Wait(() => Unread(1) == 1);

        // With an empty field, Escape leads back to the match.
        party.Press(0, Key.Escape);
        Assert.False(party.Worlds.In(0, static () => WantsCursor.IsAnyShown || MessagesController.Instance!.IsOpen || World.Current.Canvases.FocusedField != null));

        int Unread(int player) => party.Worlds.In(player, static () => FoxieVorn.Instance!.GetUnreadMessageCount());
    }

    /// <summary>It waits among the messages, though nobody has written any. One question, and the way out of the match ends in the lobby.</summary>
    [Fact]
    public void An_invitation_can_be_accepted_in_the_middle_of_a_match()
    {
        party.Do(0, LobbyActions.CreateLobby);
        party.Wait(() => party.LobbyOf(0)!.Data.Count > 0);
        party.Start();
        party.Wait(() => party.Worlds.In(0, LobbyParty.IsPlaying));
        party.Do(1, LobbyActions.CreateLobby);
        party.Do(1, () => LobbyActions.InviteToLobby(party.Ids[0]));
        party.Wait(() => party.Worlds.In(0, static () => FoxieVorn.Instance!.Invitations.Count == 1));

        Show(0, static () => World.Current.FindComponent<MatchOverlays>()!.OpenMessages());
        party.Wait(() => party.Worlds.In(0, static () => Talks.Items.Count == 1));
        // Nobody has written, so the only item in the list is the invitation.
        Show(0, static () => Talks.SelectIndex(0));
        Show(0, static () => Click(MessagesController.Instance!.Owner.FindBelow("Invitation")!, LocalizedTerms.FriendActions.Join));
        party.Wait(() => party.Worlds.In(0, static () => World.Current.FindComponent<Dialog>() != null));
        Show(0, static () => Click(World.Current.FindComponent<Dialog>()!.Owner, LocalizedTerms.Pause.Leave));

        party.Wait(() => party.LobbyOf(1)!.Members.Length == 2);
        // Runs on for a while, so that anything that still pulls a player out of the lobby shows
        // up before the checks.
        party.Run(3);
        Assert.True(party.Everywhere(LobbyParty.RestsInLobby));
        Assert.True(party.Worlds.In(0, static () => LobbyController.Instance!.IsOpen && World.Current.FindComponent<Dialog>() == null));

        // Single throws if the caption stands on no button or on more than one, so a click cannot
        // land on the wrong one.
        static void Click(SceneObject place, string caption) =>
            place.GetAllBelow<ButtonEx>().Single(button => button.Text?.Value == caption).OnPointerClick(null!);
    }

    void Open(int reader, int with)
    {
        string partner = party.Ids[with];
        // The page opens for a player, not for an id, so the partner is searched by id first. An
        // empty result makes the index throw.
        party.Do(reader, async () => MessagesController.Instance!.OpenConversation((await FoxieVorn.Instance!.SearchPlayers(partner, 0, 1))[0]));
        party.Wait(() => party.Worlds.In(reader, static () => Page != null));
    }

    /// <summary>
    /// Goes past the screen, so the speaker needs no open talk. The other player is 1 - speaker,
    /// which holds only for 0 and 1.
    /// </summary>
    void Say(int speaker, string text) => party.Do(speaker, () => FoxieVorn.Instance!.SendPrivateMessage(party.Ids[1 - speaker], text));

    /// <summary>As with Enter.</summary>
    void Type(int writer, string text)
    {
        Show(writer, () => Field.Value = text);
        Show(writer, static () => Field.Focus());
        party.Press(writer, Key.Enter);
    }

    /// <summary>
    /// Worlds.In is given a function with a result, so an action is wrapped in one that returns
    /// true.
    /// </summary>
    void Show(int player, Action act) => party.Worlds.In(player, () =>
    {
        act();
        return true;
    });
}
