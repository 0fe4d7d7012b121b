/*
 * Turns text records into the game's objects in two steps: a text type splits the record into
 * fields, and the parser copies them into the object. Whoever is named in a record, as sender,
 * inviter or partner, goes through FriendOf, so a change there reaches all the parsers.
 */
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Websocket;

/// <summary>The server's flat records as what the game works with. A record that lacks something fails with a <see cref="FormatException"/>.</summary>
public sealed partial class FoxieVorn
{
    public static Friend ParseFriend(string record) => FriendOf(PlayerText.Read(record));

    public static FriendChatMessage ParseChatMessage(string record)
    {
        ChatMessageText message = ChatMessageText.Read(record);
        return new FriendChatMessage { Sender = FriendOf(message.Sender), Text = message.Text, Time = message.Time, Id = message.Id };
    }

    static LobbyInvite ParseInvitation(string record)
    {
        InvitationText invitation = InvitationText.Read(record);
        return new LobbyInvite(invitation.LobbyId, FriendOf(invitation.Inviter), invitation.Time);
    }

    static ChatUser ParseConversation(string record)
    {
        ConversationText conversation = ConversationText.Read(record);
        return new ChatUser(FriendOf(conversation.Partner), conversation.LastText, conversation.LastTime, conversation.Unread);
    }

    static Friend FriendOf(PlayerText player)
    {
        // The pattern also tests for null: without a room that can be read, the game is null.
        VornRelayGame? room = RoomText.Read(player.Room) is var (region, name) ? new VornRelayGame(region, name, "") : null;
        // The relationship isn't set here; callers such as SearchPlayers fill it in. An empty
        // lobby id becomes null.
        return new Friend(new VornPlayer(player.Id, player.Id, player.Name, player.Avatar, null)
        {
            Status = new PlayerStatus(new PlayInGame("", "", player.LobbyId.Length > 0 ? player.LobbyId : null, room) { IsOpen = player.IsOpen }, player.Status),
        });
    }
}
