using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

public sealed partial class MainController
{
    public required Advertisement Advertisement { get; init; }

    /// <summary>Leads to what the game was started for: somebody has clicked a notice of the system. Everybody else hears what is new.</summary>
    void ShowWhatIsNext()
    {
        LaunchIntentParams? launch = VornEngineApi.TakeLaunchParams();
        if (launch is { IsFriendRequests: true })
            OpenFriendRequests().Forget();
        else if (launch is { IsLobbyInvite: true } && FoxieVorn.Instance != null)
            LobbyActions.AcceptInvite(launch.LobbyId).Forget();
        else if (launch is { IsChatMessage: true } && FoxieVorn.Instance?.FindFriend(launch.FriendId) is { } friend)
            OpenConversation(friend).Forget();
        else if (MayInterrupt && !Matchmaking.IsBusy && FoxieVorn.Instance is { IsInLobby: false })
            Advertisement.Show();
    }
}
