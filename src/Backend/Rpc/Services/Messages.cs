/*
 * Translates the records of the game's rules into protobuf messages, mostly through overloads of
 * Of that build on one another: a lobby's message takes in its members, they their players, and
 * those their presence. Enums go through EnumConverter or a plain cast; Read is the way back for
 * lobby types. Nothing here keeps state or checks permissions, so callers must pass only what the
 * receiver may see. Plain Lobby means the rules' type, and the message is written as
 * Vorn.Protobuf.Lobby.
 */
using Google.Protobuf;
using Quorvane.Vorn.Protobuf;
using CurrencyType = Quorvane.Vorn.CurrencyType;
using ItemRarity = Quorvane.Vorn.ItemRarity;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;
using OnlineStatus = Quorvane.Vorn.Player.OnlineStatus;
using RelationshipStatus = Quorvane.Vorn.Friends.RelationshipStatus;

namespace Quorvane.Backend.Rpc;

/// <summary>The rules' records as the messages that travel.</summary>
static class Messages
{
    public static Player Of(PlayerRecord player) => new()
    {
        Id = player.Id,
        Uid = player.Id,
        Name = player.Name,
        AvatarId = player.AvatarId,
        Status = Of(player.Presence),
    };

    /// <summary>
    /// Lobby and room travel inside PlayInGame, so a player without a game shows neither, even if
    /// the presence has them.
    /// </summary>
    public static PlayerStatus Of(Presence presence) => new()
    {
        OnlineStatus = Of(presence.Status),
        PlayInGame = presence.Game is null
            ? null
            : new PlayInGame
            {
                GameCode = presence.Game.Game,
                GameVersion = presence.Game.Version,
                LobbyId = presence.LobbyId,
                MatchRoom = presence.Room is null ? null : Of(presence.Room),
            },
    };

    public static PlayerFriend Of(KnownPlayer known) => new() { Player = Of(known.Player), RelationshipStatus = Of(known.Relation) };

    public static Vorn.Protobuf.OnlineStatus Of(OnlineStatus status) => Vorn.EnumConverter<Vorn.Protobuf.OnlineStatus, OnlineStatus>.ToMessage(status);

    public static Vorn.Protobuf.RelationshipStatus Of(RelationshipStatus relation) =>
        Vorn.EnumConverter<Vorn.Protobuf.RelationshipStatus, RelationshipStatus>.ToMessage(relation);

    public static Vorn.Protobuf.LobbyType Of(LobbyType type) => Vorn.EnumConverter<Vorn.Protobuf.LobbyType, LobbyType>.ToMessage(type);

    public static LobbyType Read(Vorn.Protobuf.LobbyType type) => Vorn.EnumConverter<Vorn.Protobuf.LobbyType, LobbyType>.ToModel(type);

    /// <summary>
    /// Takes a view instead of the lobby alone, because the message shows members and invited
    /// players as records with their relation, while the lobby itself supplies the settings and the
    /// invitations.
    /// </summary>
    public static Vorn.Protobuf.Lobby Of(LobbyView view)
    {
        Lobby lobby = view.Lobby;
        var message = new Vorn.Protobuf.Lobby
        {
            Id = lobby.Id,
            OwnerId = lobby.OwnerId,
            Name = lobby.Name,
            Type = Of(lobby.Type),
            Joinable = lobby.Joinable,
            MaxMembers = lobby.MaxMembers,
            GameServer = lobby.GameServer is null ? null : Of(lobby.GameServer),
            MatchRoom = lobby.Room is null ? null : Of(lobby.Room),
        };
        message.Data.Add(lobby.Data);
        message.Members.AddRange(view.Members.Select(Of));
        message.Invited.AddRange(view.Invited.Select(Of));
        // Maps each invited player to the one who invited them. The indexer lets a later
        // invitation of the same player replace an earlier one, where Add would throw.
        foreach (LobbyInvitation invitation in lobby.Invitations)
            message.Inviters[invitation.InvitedId] = invitation.InviterId;
        return message;
    }

    public static GameServer Of(GameServerData server) => new() { Id = server.Id, ExtraText = server.Name, ExtraInt = server.Port };

    /// <summary>
    /// Has its own name because overloads can't differ by their result alone, and Of already makes
    /// a GameServer from the same argument. Name and port are given both in the nested message and
    /// beside it.
    /// </summary>
    public static GameServerDetails DetailsOf(GameServerData server) =>
        new() { Id = server.Id, GameServer = Of(server), ExtraText = server.Name, FirstNumber = server.Port };

    public static RelayGame Of(RelayRoom room) => new() { Region = room.Region, RoomName = room.Name, GameVersion = room.GameVersion };

    public static StringMap Of(IReadOnlyDictionary<string, string> entries)
    {
        var message = new StringMap();
        foreach (var (key, value) in entries)
            message.Entries.Add(key, value);
        return message;
    }

    /// <summary>
    /// Friend or Group stays unset when the conversation lacks it. There must be a last message,
    /// since its text and time are read without a check.
    /// </summary>
    public static ChatUser Of(Conversation conversation) => new()
    {
        Friend = conversation.Partner is null ? null : Of(conversation.Partner),
        Group = conversation.Group is null ? null : Of(conversation.Group),
        LastMessage = conversation.LastMessage.Text,
        LastMessageTime = conversation.LastMessage.Time,
        UnreadCount = conversation.Unread,
    };

    public static Group Of(ChatGroup group)
    {
        var message = new Group { Id = group.Id, Name = group.Name };
        message.Members.AddRange(group.Members.Select(Of));
        return message;
    }

    public static FriendChatMessage Of(ChatMessage message) => new() { SenderId = message.SenderId, Text = message.Text, Time = message.Time };

    public static InventoryItem Of(Item item) => new() { Id = item.Id, DefinitionId = item.Definition, Quantity = item.Quantity, Flags = item.Flags };

    /// <summary>
    /// The currency's number serves as the id. RpcServices.Read turns the same number back into a
    /// currency when a client pays with it.
    /// </summary>
    public static ItemQuantity Of(CurrencyType currency, int amount) => new() { Id = (int)currency, Amount = amount };

    public static ItemQuantity[] Of(IReadOnlyDictionary<CurrencyType, int> amounts) => [.. amounts.Select(amount => Of(amount.Key, amount.Value))];

    /// <summary>
    /// Optional traits travel as text properties, and one that the item lacks is left out instead
    /// of being sent empty. Rarity goes as its number in invariant digits, so the server's culture
    /// can't change it.
    /// </summary>
    public static InventoryItemDefinition Of(ItemData item)
    {
        var message = new InventoryItemDefinition { Id = item.Id, Name = item.Name };
        if (item.Rarity != ItemRarity.None)
            message.Properties.Add("rarity", ((int)item.Rarity).ToString(System.Globalization.CultureInfo.InvariantCulture));
        if (item.Collection is not null)
            message.Properties.Add("collection", item.Collection);
        // Only items with odds can be opened, so only they carry the key for it.
        if (item.Odds is not null)
            message.Properties.Add("exchange", SeedData.OpeningOf(item.Id));
        message.BuyPrices.AddRange(Prices(item.BuyPrice));
        message.SellPrices.AddRange(Prices(item.SellPrice));
        return message;
    }

    public static Stat Of(Statistic statistic)
    {
        StatisticData definition = statistic.Definition;
        // The cast keeps the number as it is, so StatisticKind and StatType must number their
        // kinds alike.
        var message = new Stat { Name = definition.Name, Type = (StatType)definition.Kind, Window = definition.Window };
        // Only the field that belongs to the kind is filled; a reader must look at Type first to
        // know which one counts.
        if (definition.Kind == StatisticKind.Int)
            message.IntValue = (int)statistic.Value;
        else
            message.FloatValue = (float)statistic.Value;
        return message;
    }

    /// <summary>
    /// The message wraps the array without copying it, so nobody may change the bytes while the
    /// message is in use.
    /// </summary>
    public static StorageFile Of(KeyValuePair<string, byte[]> file) => new() { Name = file.Key, Content = UnsafeByteOperations.UnsafeWrap(file.Value) };

    /// <summary>
    /// Gives the prices in the order of Balances.Currencies and leaves out currencies priced at 0,
    /// so an item that can't be bought has an empty list. No prices at all give the same.
    /// </summary>
    static IEnumerable<ItemQuantity> Prices(AmountsData? prices) => prices is null
        ? []
        : Balances.Currencies.Where(currency => prices.Of(currency) > 0).Select(currency => Of(currency, prices.Of(currency)));
}
