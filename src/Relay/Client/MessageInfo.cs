namespace Quorvane.Relay;

/// <summary>What is known of a message about an object: who sent it, when, and whether it happened before this client came.</summary>
/// <param name="SenderActorNumber">0 for the relay itself.</param>
/// <param name="Sender">None when the sender has left for good.</param>
/// <param name="SenderWasMaster">The sender was the master client when the relay put the message into the room's order. Who is it now may be somebody else.</param>
/// <param name="SenderCharacter">The template of the sender's <see cref="RelayObject.IsCharacter">character</see> at that moment; empty if there was none.</param>
/// <param name="Time">Server time in seconds. The same on every client, and never earlier than that of the call before.</param>
/// <param name="IsReplay">The room kept the message for those who join later.</param>
public sealed record MessageInfo(int SenderActorNumber, RelayPlayer? Sender, bool SenderWasMaster, string SenderCharacter, double Time, RelayObject Object, bool IsReplay);
