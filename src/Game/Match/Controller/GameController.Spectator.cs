using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Match;

/// <summary>What the local player sees while dead: the match through the eyes of team-mates.</summary>
public abstract partial class GameController
{
    /// <summary>For modes that give no new life at once.</summary>
    protected SpectatorController Spectator { get; private set; } = null!;

    protected virtual void SetUpSpectator()
    {
        Spectator = Owner.Add(new SpectatorController());
        Spectator.Initialize(ArmsCamera, WorldCamera);
        SpectatorView view = GameView.GetView<SpectatorView>();
        GameView.GetView<NextLifeView>().TopOfOthers = () => view.Top;
        view.NextClicked = Spectator.Next;
        view.PreviousClicked = Spectator.Previous;
        Spectator.TargetChanged = player =>
        {
            view.ShowTarget(player);
            CutToFight();
        };
        Spectator.DeathView = WatchedDeathRoutine;
        Spectator.ModeChanged = isWatching =>
        {
            if (!isWatching)
                view.Hide();
        };
        Spectator.NoTargets = OnSpectatorFinished;
    }

    /// <summary>How the watched player has fallen, and by whom.</summary>
    protected virtual IEnumerator<Wait> WatchedDeathRoutine(HitEventArgs hit, PlayerController killer, BipedMap fallen)
    {
        GameView.GetView<SpectatorView>().TellDeath(hit.Shooter, hit.Victim);
        return PictureKiller(killer, (figure, kind) => WorldCamera.Owner.Require<KillCamera>().DieEffect.Run(fallen, figure, kind), isPictured: false);
    }
}
