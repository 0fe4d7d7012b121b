/*
 * Turns each notice of the rules into messages for the players it concerns. The constructor
 * subscribes Push to the announcements; it feeds the market's watchers, narrows the addressees to
 * those online, and picks the message by the notice's type. Market and lobby notices go on to
 * methods of their own. Many pushes are Profile messages with only the changed keys, where a
 * log-in sends the whole profile.
 */
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Websocket;
using CurrencyType = Quorvane.Vorn.CurrencyType;

namespace Quorvane.Backend.Web;

/// <summary>What the rules announce, in the game's words. It runs on the store's thread, so nothing is built for those who are elsewhere.</summary>
public sealed partial class WebServices
{
    void Push(Notice notice)
    {
        // Comes before the check for who is online, because those who watch an item need not be
        // among the notice's addressees.
        if (notice is MarketNotice change)
            watchers.Add(change);
        string[] here = [.. notice.To.Where(door.IsOnline)];
        // The cases below rely on at least one addressee: the push of a relation reads to[0].
        if (here.Length == 0)
            return;

        switch (notice)
        {
            case PlayerRenamed news:
                PushToFriends(here, news.PlayerId);
                break;
            case AvatarChanged news:
                PushToFriends(here, news.PlayerId);
                break;
            case PresenceChanged news:
                PushToFriends(here, news.PlayerId);
                break;
            case OwnProfileChanged news:
                PlayerRecord player = services.Players.Get(news.PlayerId);
                door.Push(here, new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Name] = player.Name, [ProfileKeys.Avatar] = player.AvatarId });
                break;
            case RelationChanged news:
                // Updates the lists first; the FriendNotice after it tells the player of the event
                // itself. A new request comes without "accepted", a new friendship with it.
                // OwnRelationChanged updates the lists only.
                Push(here, news.Other, news.Before);
                if (news.Other.Relation == RelationshipStatus.RequestInitiator)
                    door.Push(here, new FoxieMessage(FoxieTypes.FriendNotice) { ["player"] = Records.Of(news.Other.Player) });
                else if (news.Other.Relation == RelationshipStatus.Friend)
                    door.Push(here, new FoxieMessage(FoxieTypes.FriendNotice) { ["player"] = Records.Of(news.Other.Player), ["accepted"] = true });
                break;
            case OwnRelationChanged news:
                Push(here, news.Other, news.Before);
                break;
            case MessageReceived news:
                PushUnread(here, news.PlayerId);
                // The sender is looked up from the receiver's side, so the record shows them as
                // the receiver knows them.
                door.Push(here, new FoxieMessage(FoxieTypes.ChatMessage) { ["message"] = Records.Of(services.Friends.Get(news.PlayerId, news.Message.SenderId).Player, news.Message) });
                break;
            case ConversationRead news:
                PushUnread(here, news.PlayerId);
                break;
            case InventoryChanged news:
                Push(here, news);
                PushMedal(news);
                break;
            case CountersChanged news:
                var counters = new FoxieMessage(FoxieTypes.Profile);
                AddCounters(counters, news.PlayerId);
                door.Push(here, counters);
                break;
            case MatchChatted news:
                door.Push(here, new FoxieMessage(FoxieTypes.MatchChatMessage) { ["id"] = news.SenderId, ["text"] = news.Text, ["team"] = news.Channel });
                break;
            case MarketNotice news:
                PushMarket(here, news);
                break;
            default:
                // Whatever has no case above ends here, so a new kind of notice needs its own case
                // or one in PushLobby.
                PushLobby(here, notice);
                break;
        }
    }

    /// <summary>Chat partners hear of a player too, but the game has only a list of friends.</summary>
    void PushToFriends(IEnumerable<string> here, string playerId)
    {
        // One record, looked up through the first friend, goes to all of them. It may therefore
        // hold only what is the same for each friend.
        string[] friends = [.. here.Intersect(services.Friends.ListIds(playerId, [RelationshipStatus.Friend]))];
        if (friends.Length > 0)
            door.Push(friends, new FoxieMessage(FoxieTypes.FriendUpdate) { ["player"] = Records.Of(services.Friends.Get(friends[0], playerId).Player) });
    }

    void PushUnread(string[] to, string playerId) =>
        door.Push(to, new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.Unread] = services.Chat.CountUnreadMessages(playerId) });

    void Push(string[] to, KnownPlayer other, RelationshipStatus before)
    {
        // Either side of the change counts. From friend to something else sends the update with
        // "removed"; from request to friend sends it without, and the block below then sends the
        // new number of requests as well. A change that touches neither state sends nothing.
        if (before == RelationshipStatus.Friend || other.Relation == RelationshipStatus.Friend)
        {
            var update = new FoxieMessage(FoxieTypes.FriendUpdate) { ["player"] = Records.Of(other.Player) };
            if (other.Relation != RelationshipStatus.Friend)
                update["removed"] = true;
            door.Push(to, update);
        }

        if (before == RelationshipStatus.RequestInitiator || other.Relation == RelationshipStatus.RequestInitiator)
        {
            // Counted afresh, not adjusted by one, so the game's number can't drift. It is the
            // count of to[0] and goes to all in the list, so a relation's notice must be meant for
            // one player.
            int waiting = services.Friends.ListIds(to[0], [RelationshipStatus.RequestInitiator]).Count;
            door.Push(to, new FoxieMessage(FoxieTypes.Profile) { [ProfileKeys.FriendRequests] = waiting });
        }
    }

    void Push(string[] to, InventoryChanged news)
    {
        // Both balances go along each time, even if only items changed. An item whose quantity
        // fell to 0 is sent as gone.
        var changes = new List<FoxieMessage>
        {
            Change(InventoryChange.Balance, BalanceOf(CurrencyType.Coins)),
            Change(InventoryChange.Balance, BalanceOf(CurrencyType.Gold)),
        };
        changes.AddRange(news.Items.Select(item => Change(item.Quantity > 0 ? InventoryChange.Item : InventoryChange.ItemGone, Records.Of(item))));
        door.Push(to, new FoxieMessage(FoxieTypes.InventoryUpdate) { ["changes"] = changes });

        static FoxieMessage Change(InventoryChange kind, string record) => new() { ["kind"] = (int)kind, ["record"] = record };

        // Balances are kept in hundredths: 1250 is written as 12.5. The decimal divisor keeps the
        // fraction that a whole-number division would drop.
        string BalanceOf(CurrencyType currency) => new BalanceText(BalanceText.PlaceOf(currency), news.Balances[currency] / 100m).Write();
    }
}
