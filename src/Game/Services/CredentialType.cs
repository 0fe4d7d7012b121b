namespace Quorvane.Zandrove;

/// <summary>With what a player proves who they are.</summary>
public enum CredentialType
{
    None = 0,
    Google = 1,
    Facebook = 2,
    GameCenter = 3,
    Token = 4,
}
