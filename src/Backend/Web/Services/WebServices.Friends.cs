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
            var relation = (RelationshipStatus)request.Number("status");
            Demand.That(relation is RelationshipStatus.RequestInitiator or RelationshipStatus.RequestRecipient, Refusal.Invalid);
            return List(friends.List(client.PlayerId, [relation], request.Number("page"), PageSize(request)).Select(friend => Records.Of(friend.Player)));
        });
        door.Handle(FoxieTypes.SearchPlayers, (client, request) =>
            List(friends.Search(client.PlayerId, request.Text("text"), request.Number("page"), PageSize(request)).Select(found => Records.Of(found.Player))));
        door.Handle(FoxieTypes.AddFriend, (client, request) => Done(Add(client.PlayerId, request.Text("userId"))));
        door.Handle(FoxieTypes.IgnoreFriend, (client, request) => Done(Ignore(client.PlayerId, request.Text("userId"))));

        door.Handle(FoxieTypes.SendMessage, (client, request) => Done(chat.SendToPlayer(client.PlayerId, request.Text("userId"), request.Text("text"))));
        door.Handle(FoxieTypes.GetMessages, async (client, request) =>
        {
            string partner = request.Text("userId");
            int page = request.Number("page");
            var senders = new[] { client.PlayerId, partner }.ToDictionary(id => id, services.Players.Get);
            IReadOnlyList<ChatMessage> messages = chat.WithPlayer(client.PlayerId, partner, page, PageSize(request));
            if (page == 0)
                await chat.MarkRead(client.PlayerId, partner);
            return await List(messages.Select(message => Records.Of(senders[message.SenderId], message)));
        });

        // Groups have no place in the game's list.
        door.Handle(FoxieTypes.GetConversations, (client, _) =>
            List(chat.Conversations(client.PlayerId).Where(conversation => conversation.Partner is not null).Select(Records.Of)));
    }

    /// <summary>Asks for the friendship, or accepts it when the other one has asked.</summary>
    async Task Add(string playerId, string other) => await services.Friends.Request(playerId, other);

    /// <summary>Ends whatever is between the two: the friendship, a request of the player, or one to them.</summary>
    async Task Ignore(string playerId, string other)
    {
        await (services.Friends.Get(playerId, other).Relation switch
        {
            RelationshipStatus.Friend => services.Friends.Remove(playerId, other),
            RelationshipStatus.RequestRecipient => services.Friends.Revoke(playerId, other),
            _ => services.Friends.Ignore(playerId, other),
        });
    }

    static int PageSize(FoxieMessage request) => Math.Clamp(request.Number("pageSize"), 0, MostAtOnce);

    static Task<FoxieMessage?> List(IEnumerable<string> records) => Task.FromResult<FoxieMessage?>(new FoxieMessage { ["list"] = records.ToArray() });
}
