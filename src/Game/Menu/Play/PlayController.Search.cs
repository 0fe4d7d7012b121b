using Quorvane.Engine;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Menu;

public sealed partial class PlayController
{
    /// <summary>Looks for a match of this mode, and goes into it whatever lies open by then. Another press meanwhile does nothing.</summary>
    /// <param name="mode">One of <see cref="GameModeNames"/>.</param>
    public static void Search(string mode) => SearchGame(mode).Forget();

    static async Task SearchGame(string mode)
    {
        if (MainController.Instance is not { Matchmaking.IsBusy: false } menu)
            return;
        Instance?.search.ShowMode(mode);
        if (await MatchEntry.Find(menu.Matchmaking, MatchEntry.QuickMatch(mode)))
            LobbyActions.EnterMatch();
    }
}
