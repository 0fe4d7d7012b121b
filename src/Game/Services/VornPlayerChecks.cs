using Quorvane.Vorn;
using Quorvane.Vorn.Player;

namespace Quorvane.Zandrove;

public static class VornPlayerChecks
{
    /// <summary>True for the player who is signed in to the services here. Before the first sign-in that is nobody.</summary>
    public static bool IsLocalPlayer(this VornPlayer player) => VornClient.IsInitialized && PlayerService.Instance.IsLocalPlayer(player);
}
