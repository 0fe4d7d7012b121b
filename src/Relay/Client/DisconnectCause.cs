namespace Quorvane.Relay;

/// <summary>Why a connection failed or ended. The numbers appear in reports and in messages to the player.</summary>
public enum DisconnectCause
{
    None = 0,
    SecurityExceptionOnConnect = 1022,

    /// <summary>Nobody answered at the address.</summary>
    ExceptionOnConnect = 1023,
    Exception = 1026,

    /// <summary>The relay sent something that this client cannot read.</summary>
    InternalReceiveException = 1039,

    /// <summary>The relay has not been heard of for too long.</summary>
    DisconnectByClientTimeout = 1040,

    /// <summary>The relay had not heard of this client for too long.</summary>
    DisconnectByServerTimeout = 1041,

    /// <summary>As many users as the relay takes are connected already.</summary>
    DisconnectByServerUserLimit = 1042,

    /// <summary>The relay cut this client off: it was removed from its room, broke the rules, or the relay closed.</summary>
    DisconnectByServerLogic = 1043,

    /// <summary>The same user has connected from somewhere else since. Going back would cut off that connection in turn.</summary>
    DisconnectByNewerConnection = 1044,
    AuthenticationTicketExpired = 32753,
    InvalidRegion = 32756,
    MaxCcuReached = 32757,
    InvalidAuthentication = 32767,
}
