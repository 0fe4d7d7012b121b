/*
 * Turns players, items, messages, conversations and catalogue entries into one text each, by
 * filling a text type and calling its Write; TextOf also puts a player inside the texts of
 * messages and conversations.
 */
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>The rules' records as the flat texts that travel.</summary>
static class Records
{
    public static PlayerText TextOf(PlayerRecord player)
    {
        // Read once, so status, lobby and room come from the same presence.
        Presence presence = player.Presence;
        return new PlayerText(
            presence.Status, player.Id, player.Name, player.AvatarId, presence.LobbyId, presence.Room is { } room ? RoomText.Of(room.Region, room.Name) : "",
            presence.IsOpen);
    }

    public static string Of(PlayerRecord player) => TextOf(player).Write();

    public static string Of(Item item) => new ItemText(item.Id, item.Definition, item.Flags, item.Quantity).Write();

    public static string Of(PlayerRecord sender, ChatMessage message) => new ChatMessageText(TextOf(sender), message.Text, message.Time, message.Id).Write();

    /// <summary>
    /// Partner must not be null: groups have to be filtered out before.
    /// </summary>
    public static string Of(Conversation conversation) => new ConversationText(
        TextOf(conversation.Partner!.Player), conversation.Unread, conversation.LastMessage.Text, conversation.LastMessage.Time).Write();

    /// <summary>
    /// Without a price, both amounts become 0.
    /// </summary>
    public static string Of(ItemData item) => new ItemDefinitionText(
        item.Id, item.Collection ?? "", item.BuyPrice?.Coins ?? 0, item.BuyPrice?.Gold ?? 0, item.Rarity, item.Name).Write();
}
