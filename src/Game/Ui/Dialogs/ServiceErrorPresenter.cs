using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove;

/// <summary>Tells the player why a match could not be joined, created or kept.</summary>
public static class ServiceErrorPresenter
{
    /// <summary>Shows a failure as a dialog and returns at once. A cancellation was the player's own wish and shows nothing.</summary>
    public static void Show(Exception failure)
    {
        string? text = failure switch
        {
            OperationCanceledException => null,
            CreateRoomFailedException create => LocalizedTerms.Errors.CreateFailed.With(create.ErrorCode),
            JoinRoomFailedException join => LocalizedTerms.Errors.JoinFailed.With(join.ErrorCode),
            DisconnectedException { Cause: DisconnectCause.ExceptionOnConnect } unheard => LocalizedTerms.Errors.NoMatchServer.With(unheard.ServerAddress),
            DisconnectedException lost => LocalizedTerms.Errors.Disconnected.With(lost.Cause),
            _ => LocalizedTerms.Errors.SomethingWentWrong,
        };
        if (text != null)
            Dialogs.ShowAlert(LocalizedTerms.Common.Error, text);
    }
}
