/*
 * Registers with the door what players ask about friends and about chat between two of them. Each
 * handler reads its arguments from the request, which refuses when one is missing or of the wrong
 * kind, and acts for the player of the connection, not for one named in the request. Friends and
 * Chat do the work, and Records turns what they return into texts.
 */
using System.Globalization;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

public sealed partial class WebServices
{
    const int MostAtOnce = 200;

    void HandleFriends()
    {
        Friends friends = services.Friends;
        Chat chat = services.Chat;
        door.Handle(FoxieTypes.GetFriends, (client, request) =>
        {
            // The cast takes whatever number came; only the check after it limits this to the two
            // kinds of open request.
            var relation = (RelationshipStatus)request.Number("status");
            Demand.That(relation is RelationshipStatus.RequestInitiator or RelationshipStatus.RequestRecipient, Refusal.Invalid);
            return List(friends.List(client.PlayerId, [relation], request.Number("page"), PageSize(request)).Select(friend => Records.Of(friend.Player)));
        });
        door.Handle(FoxieTypes.SearchPlayers, (client, request) =>
            List(friends.Search(client.PlayerId, request.Text("text"), request.Number("page"), PageSize(request)).Select(found => Records.Of(found.Player))));
        door.Handle(FoxieTypes.AddFriend, (client, request) => Add(client.PlayerId, request.Text("userId")));
        door.Handle(FoxieTypes.IgnoreFriend, (client, request) => Done(Ignore(client.PlayerId, request.Text("userId"))));

        door.Handle(FoxieTypes.SendMessage, async (client, request) =>
        {
            // Awaited first, because the message's id and time go into the answer.
            ChatMessage sent = await chat.SendToPlayer(client.PlayerId, request.Text("userId"), request.Text("text"));
            return new FoxieMessage { ["message"] = Records.Of(services.Players.Get(client.PlayerId), sent) };
        });
        door.Handle(FoxieTypes.GetMessages, (client, request) => GetMessages(client.PlayerId, request.Text("userId"), request));
        door.Handle(FoxieTypes.MarkRead, (client, request) => Done(chat.MarkRead(client.PlayerId, request.Text("userId"))));

        // Groups have no place in the game's list.
        door.Handle(FoxieTypes.GetConversations, (client, _) =>
            List(chat.Conversations(client.PlayerId).Where(conversation => conversation.Partner is not null).Select(Records.Of)));
    }

    /// <summary>Asks for the friendship, or accepts it when the other one has asked. The answer says which of the two it was.</summary>
    async Task<FoxieMessage?> Add(string playerId, string other) => new() { ["status"] = (int)await services.Friends.Request(playerId, other) };

    /// <summary>The newest first: a page of all, or those before a message that the game has already. Whoever gets the newest has read them.</summary>
    async Task<FoxieMessage?> GetMessages(string playerId, string partner, FoxieMessage request)
    {
        // Needed before the next line, where ToDictionary would throw on the same id twice.
        Demand.That(playerId != partner, Refusal.Invalid);
        // Both records are fetched once, so each message only looks up its sender.
        var senders = new[] { playerId, partner }.ToDictionary(id => id, id => services.Friends.Get(playerId, id).Player);
        IReadOnlyList<ChatMessage> messages;
        if (request.FindText("before") is { } before)
        {
            // NumberStyles.None takes digits only: "42" passes, while "-1", "+42", " 42" and a
            // number too big for a long are refused.
            Demand.That(long.TryParse(before, NumberStyles.None, CultureInfo.InvariantCulture, out long id), Refusal.Invalid);
            messages = services.Chat.WithPlayerBefore(playerId, partner, id, PageSize(request));
        }
        else
        {
            int page = request.Number("page");
            messages = services.Chat.WithPlayer(playerId, partner, page, PageSize(request));
            // Older pages and the way through "before" leave the unread count alone. If marking
            // fails, the request fails too and no list goes out.
            if (page == 0)
                await services.Chat.MarkRead(playerId, partner);
        }

        return await List(messages.Select(message => Records.Of(senders[message.SenderId], message)));
    }

    /// <summary>Ends whatever is between the two: the friendship, a request of the player, or one to them.</summary>
    async Task Ignore(string playerId, string other)
    {
        // The relation tells what the other one is to the player: a RequestRecipient got the
        // player's request, so that is revoked. Whatever is neither this nor a friendship goes to
        // Ignore.
        await (services.Friends.Get(playerId, other).Relation switch
        {
            RelationshipStatus.Friend => services.Friends.Remove(playerId, other),
            RelationshipStatus.RequestRecipient => services.Friends.Revoke(playerId, other),
            _ => services.Friends.Ignore(playerId, other),
        });
    }

    /// <summary>
    /// 500 becomes 200 and -5 becomes 0; without a number the request is refused.
    /// </summary>
    static int PageSize(FoxieMessage request) => Math.Clamp(request.Number("pageSize"), 0, MostAtOnce);

    /// <summary>
    /// ToArray runs the query here, so an error in it reaches the handler and not whoever writes
    /// the answer.
    /// </summary>
    static Task<FoxieMessage?> List(IEnumerable<string> records) => Task.FromResult<FoxieMessage?>(new FoxieMessage { ["list"] = records.ToArray() });
}
