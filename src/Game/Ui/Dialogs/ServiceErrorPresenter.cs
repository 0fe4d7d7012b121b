using Quorvane.Relay;
using Quorvane.RpcSupport;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove;

/// <summary>Tells the player why a match could not be joined, created or kept, and why the services didn't do what they were asked.</summary>
public static class ServiceErrorPresenter
{
    static readonly Logger Log = Logger.Create(typeof(ServiceErrorPresenter));

    /// <summary>Shows a failure as a dialog and returns at once. A cancellation was the player's own wish and shows nothing.</summary>
    public static void Show(Exception failure)
    {
        if (failure is not OperationCanceledException)
            Dialogs.ShowError(LocalizedTerms.Common.Error, TextOf(failure));
    }

    /// <summary>The same in a sentence, for screens that have a place for it.</summary>
    public static string TextOf(Exception failure) => failure switch
    {
        CreateRoomFailedException create => LocalizedTerms.Errors.CreateFailed.With(create.ErrorCode),
        JoinRoomFailedException join => (RoomErrorCode)join.ErrorCode switch
        {
            RoomErrorCode.GameFull or RoomErrorCode.SlotError => LocalizedTerms.Errors.MatchFull,
            RoomErrorCode.GameClosed or RoomErrorCode.GameDoesNotExist => LocalizedTerms.Errors.MatchClosed,
            RoomErrorCode.UserBlocked => LocalizedTerms.Errors.MatchPrivate,
            RoomErrorCode.JoinFailedFoundExcludedUserId => LocalizedTerms.MatchFailure.Removed,
            _ => LocalizedTerms.Errors.JoinFailed.With(join.ErrorCode),
        },
        DisconnectedException { Cause: DisconnectCause.ExceptionOnConnect } unheard => LocalizedTerms.Errors.NoMatchServer.With(unheard.ServerAddress),
        DisconnectedException { Cause: DisconnectCause.InvalidAuthentication or DisconnectCause.AuthenticationTicketExpired } => LocalizedTerms.Errors.NotSignedIn,
        DisconnectedException lost => LocalizedTerms.Errors.Disconnected.With(lost.Cause),
        SilentServicesException or RpcConnectionException => LocalizedTerms.Errors.NoServices.With(VornSettings.Instance.PrimaryHost),
        FoxieException { Reason: null } or RpcTimeoutException => LocalizedTerms.Refusals.NoAnswer,
        FoxieException { Reason: { } reason } when Enum.IsDefined((Refusal)reason) => TextOf((Refusal)reason),
        RpcException { Code: var code } when Enum.IsDefined((Refusal)code) => TextOf((Refusal)code),
        _ => Unexpected(failure),
    };

    static string TextOf(Refusal reason) => LocalizedTerms.Get($"{nameof(LocalizedTerms.Refusals)}/{reason}");

    /// <summary>The player can only try again. Whoever mends it finds the reason in the log.</summary>
    static string Unexpected(Exception failure)
    {
        Log.Error(failure);
        return LocalizedTerms.Errors.SomethingWentWrong;
    }
}
