using Quorvane.Vorn.Friends;

namespace Quorvane.Vorn;

public sealed class FriendChatMessage
{
    /// <summary>Newer messages have higher ones. The SDK's have none.</summary>
    public long Id { get; set; }

    /// <summary>None for a message of the signed-in player and for every message to a group.</summary>
    public Friend? Sender { get; set; }

    public string Text { get; set; } = "";

    /// <summary>Milliseconds since 1970, UTC.</summary>
    public long Time { get; set; }

    public bool ExtraFlag { get; set; }
}
