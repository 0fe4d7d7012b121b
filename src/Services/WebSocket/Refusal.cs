namespace Quorvane.Zandrove.Websocket;

/// <summary>Why a player doesn't get what they asked for. The numbers are the services' own; the RPC door sends them as they are.</summary>
public enum Refusal
{
    /// <summary>The request makes no sense: too long, too many, out of range.</summary>
    Invalid = 400,

    /// <summary>Nobody is signed in, or the ticket has expired.</summary>
    NotSignedIn = 401,

    /// <summary>The player may no longer play here.</summary>
    Banned = 403,

    Unknown = 404,

    /// <summary>The player did the same too often lately.</summary>
    TooOften = 429,

    /// <summary>The server has a fault of its own; its log tells more.</summary>
    Fault = 500,

    /// <summary>This server doesn't do such things.</summary>
    NotOffered = 501,

    UnknownToken = 2201,
    SignInNotOffered = 2202,
    NameTaken = 2203,

    NotFriends = 3101,

    /// <summary>The other player takes nothing from this one.</summary>
    Blocked = 3102,

    NotEnoughFunds = 3401,
    NotOwned = 3402,
    NotForSale = 3403,
    InventoryFull = 3404,

    /// <summary>The reward was given already, or hasn't been earned yet.</summary>
    NoReward = 3405,

    /// <summary>Somebody was faster, or it was withdrawn.</summary>
    OfferGone = 3406,

    LobbyGone = 5001,
    NotInLobby = 5002,
    NotLobbyOwner = 5003,
    LobbyFull = 5005,

    /// <summary>It is on its way into a match, or plays.</summary>
    LobbyClosed = 5006,

    /// <summary>It isn't open to this player, or they were sent away from it.</summary>
    NotInvited = 5007,

    NotInClan = 6001,
    NotAllowedInClan = 6007,
}
