using System.Globalization;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove.Websocket;

/// <summary>Reads the server's flat records. A record that lacks something fails with a <see cref="FormatException"/>.</summary>
public sealed partial class FoxieVorn
{
    public static Friend ParseFriend(string record)
    {
        string[] fields = Split(';', record, 6);
        VornRelayGame? room = RoomText.Read(fields[5]) is var (region, name) ? new VornRelayGame(region, name, "") : null;
        return new Friend(new VornPlayer(fields[1], fields[1], fields[2], fields[3], null)
        {
            Status = new PlayerStatus(
                new PlayInGame("", "", fields[4].Length > 0 ? fields[4] : null, room), (OnlineStatus)ParseNumber(fields[0])),
        });
    }

    public static InventoryItem ParseInventoryItem(string record)
    {
        string[] fields = Split(';', record, 3);
        int definition = ParseNumber(fields[1]);
        return new InventoryItem
        {
            Id = ParseNumber(fields[0]),
            Definition = ZurInventory.Definitions.GetValueOrDefault(definition) ?? new InventoryItemDefinition { Id = definition },
            Flags = ParseNumber(fields[2]),
            Quantity = fields.Length > 3 ? ParseNumber(fields[3]) : 1,
        };
    }

    public static FriendChatMessage ParseChatMessage(string record)
    {
        string[] fields = Split('%', record, 3);
        return new FriendChatMessage { Sender = ParseFriend(fields[0]), Text = fields[1], Time = long.Parse(fields[2], CultureInfo.InvariantCulture) };
    }

    /// <summary>Written with a point on every machine.</summary>
    public static float ParseDecimal(string text) => float.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);

    static int ParseNumber(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    static string[] Split(char separator, string record, int fieldsAtLeast)
    {
        string[] fields = RecordText.Split(separator, record);
        return fields.Length >= fieldsAtLeast ? fields : throw new FormatException($"\"{record}\" has {fields.Length} of {fieldsAtLeast} fields.");
    }
}
