namespace Quorvane.Zandrove.Websocket;

/// <summary>What the server answers in place of a message, as a bare number. The line ends after it.</summary>
public enum ServerErrorCode
{
    Banned = 0,
    WrongNameOrPassword = 1,
    GameTooOld = 2,

    /// <summary>The same account has logged in somewhere else.</summary>
    Replaced = 3,
}
