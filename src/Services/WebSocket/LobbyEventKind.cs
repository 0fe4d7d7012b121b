namespace Quorvane.Zandrove.Websocket;

/// <summary>What happened to a member of a lobby, or to somebody who was invited.</summary>
public enum LobbyEventKind
{
    Joined = 1,
    Invited = 2,
    OwnerChanged = 3,
    Kicked = 4,
    Left = 5,
    InvitationRevoked = 6,
    InvitationRefused = 7,
}
