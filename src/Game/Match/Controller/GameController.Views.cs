using Quorvane.Engine;
using Quorvane.Zandrove.Controls;

namespace Quorvane.Zandrove.Match;

/// <summary>Joins the screens to the match.</summary>
public abstract partial class GameController
{
    IEnumerator<Wait> LoadViews()
    {
        var screens = new SceneObject("MatchScreens");
        yield return Wait.For(PlayerControls.LoadPlayerControls(screens));
        PlayerControls = PlayerControls.Instance!;
        PlayerControls.InputObserver = input => OnPlayerInput(input);
        if (LocalRoomPlayer.IsSimulated())
            PlayerControls.SetSourceType(InputSourceType.InputSimulator);
        GameView = GameView.Add(screens);
    }
}
