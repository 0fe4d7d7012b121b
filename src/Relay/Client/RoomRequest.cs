namespace Quorvane.Relay;

/// <summary>What the client has asked for and not heard of yet. It asks for one thing at a time.</summary>
enum RoomRequest : byte
{
    None,
    JoinLobby,
    Create,
    Join,
    JoinRandom,
    Rejoin,
    Leave,
}
