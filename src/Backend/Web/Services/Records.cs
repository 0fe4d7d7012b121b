using System.Globalization;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>The rules' records as the flat texts that travel.</summary>
static class Records
{
    public static string Of(PlayerRecord player)
    {
        Presence presence = player.Presence;
        return RecordText.Join(
            ';', Text((int)presence.Status), player.Id, player.Name, player.AvatarId, presence.LobbyId,
            presence.Room is { } room ? RoomText.Of(room.Region, room.Name) : "");
    }

    /// <summary>The quantity may be missing; then it is one.</summary>
    public static string Of(Item item) => item.Quantity == 1
        ? RecordText.Join(';', Text(item.Id), Text(item.Definition), Text(item.Flags))
        : RecordText.Join(';', Text(item.Id), Text(item.Definition), Text(item.Flags), Text(item.Quantity));

    public static string Of(PlayerRecord sender, ChatMessage message) => RecordText.Join('%', Of(sender), message.Text, Text(message.Time), Text(message.Id));

    public static string Of(Conversation conversation) => RecordText.Join(
        '#', Of(conversation.Partner!.Player), Text(conversation.Unread), conversation.LastMessage.Text, Text(conversation.LastMessage.Time));

    /// <summary>The collection, the prices in coins and gold, the rarity and the name. Price 0: not for sale.</summary>
    public static string Of(ItemData item) => RecordText.Join(
        ';', Text(item.Id), item.Collection ?? "", Text(item.BuyPrice?.Coins ?? 0), Text(item.BuyPrice?.Gold ?? 0), Text((int)item.Rarity), item.Name);

    static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);
}
