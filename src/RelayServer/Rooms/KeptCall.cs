using Quorvane.Relay;

namespace Quorvane.RelayServer;

/// <summary>A call that those who join later get as well.</summary>
/// <param name="Message">The call's message without its running number.</param>
sealed record KeptCall(Member Sender, int ViewId, CallKeeping Keeping, byte[] Message);
