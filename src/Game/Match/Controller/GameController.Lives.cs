using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>How the local player comes to life and dies.</summary>
public abstract partial class GameController
{
    /// <summary>Until all who got a new life at the beginning of a state have their bodies.</summary>
    const double SecondsToGather = 2;

    /// <summary>From a death until its card. It names the killer while the view still turns to them.</summary>
    const float SecondsToKiller = 0.1f;

    /// <summary>Whoever is farther aside stood at the edge of the picture, and not in front of the player. Degrees.</summary>
    const float NearMiddle = 25;

    SpawnPointSelector spawnPoints = null!;
    Routine? deathRoutine;
    Routine? protectionRoutine;

    /// <summary>What follows on the own death is still to come.</summary>
    protected bool IsDeathShown => deathRoutine is { IsDone: false };

    bool BeginsWithOthers => CurrentStateId == GameStateId.WaitingForPlayers || GameRpcHelper.GetStateElapsedTime() < SecondsToGather;

    /// <summary>Actor number of the killer as long as they are shown; else 0.</summary>
    int shownKiller;

    /// <summary>Who has killed them since.</summary>
    RelayPlayer? avenger;

    /// <summary>The killer stands before the player as they fired. To read there that they have fallen puzzled people: their picture comes first.</summary>
    bool looksAtKiller;

    /// <summary>The player shall live as soon as the room has no body of theirs left.</summary>
    bool wantsLife;

    /// <summary>The body of this client's player, while there is one.</summary>
    public PlayerController? LocalPlayer { get; private set; }

    /// <summary>Engine time.</summary>
    public double LocalSpawnTime { get; private set; }

    /// <summary>The protection of this life was ended already.</summary>
    protected bool IsSpawnProtectionCancelled { get; private set; }

    /// <summary>Nobody plays on behind the result of the match. Who was dead sees no more of that, either: the level is what remains.</summary>
    public void DestroyPlayer()
    {
        wantsLife = false;
        deathRoutine?.Stop();
        Spectator.CancelSpectatorMode();
        GameView.GetView<ScreenshotView>().Hide();
        GameView.GetView<WhoKillView>().Hide();
        GameView.GetView<NextLifeView>().Hide();
        GameView.GetView<CurtainView>().Hide();
        PlayerControls.BindPlayer(null);   // health and weapon go at once, the body when the room has taken it away
        LocalPlayer?.DestroyPlayer();
        StartRoutine(ShowLevelWhenBodyIsGone());
    }

    /// <summary>For each tick of a state in which everybody may live. Modes keep out who was away shortly before, and nobody else would call them in.</summary>
    public void LiveWhenPossible()
    {
        if (LocalPlayer == null && !IsDeathShown)
            SpawnPlayer();
    }

    public void RequestDie() => LocalPlayer?.RequestDie();

    protected void CancelSpawnProtectionAfter(float seconds)
    {
        protectionRoutine?.Stop();
        protectionRoutine = StartRoutine(Steps());

        IEnumerator<Wait> Steps()
        {
            yield return Wait.Seconds(seconds);
            CancelSpawnProtection();
        }
    }

    protected void CancelSpawnProtection()
    {
        protectionRoutine?.Stop();
        protectionRoutine = null;
        IsSpawnProtectionCancelled = true;
        LocalPlayer?.RequestCancelUntouchable();
    }

    /// <summary>There is something else to be seen than the own death.</summary>
    protected virtual bool HasNextView => CanSpawn;

    /// <summary>So long one looks at what has happened.</summary>
    protected IEnumerator<Wait> LookOn(float seconds)
    {
        yield return Wait.Seconds(seconds - CurtainView.SecondsToClose);
        if (HasNextView)
            LeaveView();
        yield return Wait.Seconds(CurtainView.SecondsToClose);
    }

    /// <summary>Something else will be seen soon: it grows dark before.</summary>
    /// <param name="delay">Seconds until that begins.</param>
    void LeaveView(float delay = 0) => GameView.GetView<CurtainView>().Close(delay);

    /// <summary>The next view stands: it appears out of the dark.</summary>
    /// <param name="isFight">Seen through the eyes of somebody who lives. After a killer's picture it is there at once: they may be shot at already.</param>
    protected void EnterView(bool isFight = false)
    {
        if (isFight && GameView.GetView<ScreenshotView>().IsVisible)
        {
            CutToFight();
            return;
        }

        GameView.GetView<CurtainView>().Open();
        GameView.GetView<ScreenshotView>().Dissolve();
    }

    /// <summary>Somebody else is watched, in the middle of a fight: a kill was lost in the dark between them.</summary>
    protected void CutToFight()
    {
        GameView.GetView<ScreenshotView>().Hide();
        GameView.GetView<CurtainView>().Hide();
    }

    /// <summary>
    /// For each tick of a state after which everybody begins a new life. It takes a moment until the room has heard of its end, and until a living body has
    /// gone; whoever has none lives at once.
    /// </summary>
    /// <param name="seconds">Until it ends.</param>
    public void DarkenBeforeNewLife(double seconds)
    {
        const double untilNextTick = 0.25;
        double delay = Math.Max(0, PlayerManager.HasOwnBody ? seconds : seconds - CurtainView.SecondsToClose);
        if (LocalTeam != Team.None && seconds > 0 && delay < untilNextTick)
            LeaveView((float)delay);
    }

    /// <summary>It takes the camera along until then.</summary>
    IEnumerator<Wait> ShowLevelWhenBodyIsGone()
    {
        while (LocalPlayer != null)
            yield return Wait.Frame;
        ShowLevel();
    }

    /// <summary>The first life that is possible is begun here, in the frame after the last body has gone.</summary>
    void BeginWantedLife()
    {
        if (wantsLife && !PlayerManager.HasOwnBody)
            SpawnPlayer();
    }

    /// <summary>
    /// The death as the victim sees it: a look at the killer as they fired, a flight to them, and their picture, which stays. What has become
    /// of them since changes nothing.
    /// </summary>
    /// <param name="helper">Who had hurt the player more than the killer, if anybody.</param>
    protected IEnumerator<Wait> FocusKillerRoutine(RelayPlayer killer, RelayPlayer? helper = null)
    {
        avenger = null;
        GameView.GetView<ScreenshotView>().Hide();
        if (PlayerManager.Instance.GetPlayer(killer.ActorNumber) is not { } body)
            yield break;
        shownKiller = killer.ActorNumber;
        try
        {
            yield return Wait.For(PictureKiller(body, DeathViewRoutine, helper: helper == null ? null : PlayerManager.Instance.GetPlayer(helper.ActorNumber)));
        }
        finally
        {
            if (!GameView.GetView<ScreenshotView>().IsVisible)
                shownKiller = 0;
        }
    }

    /// <param name="look">From where somebody has fallen to whoever has killed them.</param>
    /// <param name="isPictured">The flight to their picture follows.</param>
    protected IEnumerator<Wait> PictureKiller(PlayerController killer, Func<Transform, DeathLook, IEnumerator<Wait>> look, bool isPictured = true, PlayerController? helper = null)
    {
        var figure = StillFigure.Of(killer, helper);
        KillerMarkView mark = GameView.GetView<KillerMarkView>();
        try
        {
            WorldCamera.Owner.Require<HighlightEffect>().Killer = figure;
            Routine death = StartRoutine(look(figure.Transform, isPictured ? DeathLook.BeforeFlight : DeathLook.Killer));
            mark.ShowKiller(killer.OwnerPlayer!, figure);   // where they stand in the picture that the camera has just moved to
            try
            {
                yield return Wait.For(death);
            }
            finally
            {
                death.Stop();
            }

            if (isPictured)
                yield return Wait.For(TakePicture(figure, killer));
        }
        finally
        {
            mark.Hide();
            WorldCamera.Owner.Get<PlayerDieEffect>()?.RestorePicture();   // the next life may begin between the look at the killer and the flight
            if (figure.Exists())
                World.Destroy(figure.Owner);
        }
    }

    /// <summary>Flies there first. As long as the picture is shown, one looks on over their shoulder.</summary>
    IEnumerator<Wait> TakePicture(StillFigure figure, PlayerController player)
    {
        ScreenshotView picture = GameView.GetView<ScreenshotView>();
        PlayerFocusEffect focus = WorldCamera.Owner.Require<KillCamera>().FocusEffect;
        yield return Wait.For(focus.Run(figure.Transform, picture.Image));
        figure.MakeWay();
        picture.Show();
        StartRoutine(WorldCamera.Owner.GetOrAdd<ShoulderView>().Follow(player, figure.ModelId, () => FindNextInFight(WorldCamera.Transform.Position), () => picture.IsStanding));
    }

    /// <summary>For each kill: the dead want to know that their killer has fallen, too.</summary>
    void TellAvenger(HitEventArgs hit)
    {
        if (hit.Victim.ActorNumber != shownKiller || hit.Shooter.GetBodyTeam() != LocalTeam)
            return;
        avenger = hit.Shooter;
        if (!looksAtKiller && GameView.GetView<WhoKillView>() is { IsVisible: true } card)
            card.ShowAvenger(avenger);
    }

    /// <summary>Leaves a place where nothing happens any more for the player who lives nearest to it.</summary>
    protected void ShowSomebodyWhoLives()
    {
        deathRoutine?.Stop();
        if (FindNextInFight(WorldCamera.Transform.Position) is { } living)
            deathRoutine = StartRoutine(Steps(living));

        IEnumerator<Wait> Steps(PlayerController living)
        {
            var figure = StillFigure.Of(living);
            try
            {
                yield return Wait.For(TakePicture(figure, living));
            }
            finally
            {
                if (figure.Exists())
                    World.Destroy(figure.Owner);
            }
        }
    }

    /// <summary>Who lives nearest to a place, first of all friends.</summary>
    PlayerController? FindNextInFight(Vector3 place) =>
        PlayerManager.Instance.RemotePlayers.Where(static player => player.Health > 0)
            .MinBy(player => (player.Team != LocalTeam, Vector3.Distance(player.Transform.Position, place)));

    /// <summary>The death, and who it was with what: the card comes while the player still looks for it, not after the flight.</summary>
    /// <param name="tellNextLife">Says when the player plays again, as soon as the killer's picture stands.</param>
    protected IEnumerator<Wait> ShowKiller(HitEventArgs hit, int takenDamage, int givenDamage, Action tellNextLife)
    {
        // The damage is forgotten when the next life begins, and where the player looked as soon as the camera turns.
        (RelayPlayer? Player, int Damage)[] others = [.. FindOthersDamage(hit.Shooter)];
        RelayPlayer? helper = others is [var worst, ..] && worst.Damage > takenDamage ? worst.Player : null;
        int health = hit.Shooter.GetHealth(), hits = hitsTaken.GetValueOrDefault(hit.Shooter.ActorNumber).Count;
        Vector3 looked = WorldCamera.Transform.Forward;
        Vector3? stood = PlayerManager.Instance.GetPlayer(hit.Shooter.ActorNumber)?.Transform.Position;
        Vector3? fell = RagdollManager.Instance.GetActive(hit.Victim.ActorNumber)?.Transform.Position;
        PictureSprite picture = WeaponResources.PreviewSpriteOf(hit.WeaponParameters, hit.Skin);
        picture.Texture.ReadAhead();
        WhoKillView view = GameView.GetView<WhoKillView>();
        Routine card = StartRoutine(ShowCard());
        looksAtKiller = true;
        try
        {
            yield return Wait.For(FocusKillerRoutine(hit.Shooter, helper));
            yield return Wait.For(card);
            if (avenger != null)
                view.ShowAvenger(avenger);
            tellNextLife();
        }
        finally
        {
            looksAtKiller = false;
            card.Stop();
        }

        IEnumerator<Wait> ShowCard()
        {
            yield return Wait.Seconds(SecondsToKiller);
            view.ShowKiller(WeaponResources.DisplayNameOf(hit.WeaponParameters, hit.Skin), picture, hit.Shooter, takenDamage, givenDamage, hit.Skin);
            view.TellHealth(health);
            view.TellDamage(hits, [.. others.Select(static share => (share.Player?.ShortName() ?? "…", share.Damage))]);   // somebody has left
            if (stood is { } from && fell is { } to)   // nobody has left
                view.TellPlace(DescribeShot(to - from, looked));
        }
    }

    /// <summary>How far away whoever fired it was, and on which side: "14 m, behind you".</summary>
    /// <param name="way">Of the shot.</param>
    /// <param name="forward">Where the player looked.</param>
    static string DescribeShot(Vector3 way, Vector3 forward) => (PlayerMainCamera.FindSide(way, forward) switch
    {
        HitSide.Front => VectorMath.SignedAngle(-way with { Y = 0 }, forward with { Y = 0 }, Vector3.UnitY) switch
        {
            > NearMiddle => LocalizedTerms.Match.ShotAheadRight,
            < -NearMiddle => LocalizedTerms.Match.ShotAheadLeft,
            _ => LocalizedTerms.Match.ShotAhead,
        },
        HitSide.Right => LocalizedTerms.Match.ShotRight,
        HitSide.Left => LocalizedTerms.Match.ShotLeft,
        _ => LocalizedTerms.Match.ShotBehind,
    }).With(Math.Max(1, (int)MathF.Round(way.Length())));

    /// <summary>Who else has hurt the player in this life, the worst first.</summary>
    static IEnumerable<(RelayPlayer? Player, int Damage)> FindOthersDamage(RelayPlayer killer) => LocalRoomPlayer.GetDamageTable()
        .Select(static entry => (Attacker: (int)entry.Key, Damage: (int)entry.Value!))
        .Where(share => share.Damage > 0 && share.Attacker != killer.ActorNumber)
        .OrderByDescending(static share => share.Damage)
        .Select(static share => (RelayNetwork.Client.Room!.GetPlayer(share.Attacker), share.Damage));

    /// <summary>What the local player sees when they have fallen.</summary>
    /// <param name="target">Who or what has killed them.</param>
    protected IEnumerator<Wait> DeathViewRoutine(Transform target, DeathLook kind)
    {
        GameView.GetView<ScreenshotView>().Hide();
        if (RagdollManager.Instance.GetActive(LocalRoomPlayer.ActorNumber) is { } fallen)
            yield return Wait.For(WorldCamera.Owner.Require<KillCamera>().DieEffect.Run(fallen.Biped, target, kind));
        else
            Log.Error("The local player has left no body to look at.");
    }

    protected void StartDeath(IEnumerator<Wait> steps)
    {
        deathRoutine?.Stop();
        if (PlayerControls.Player == LocalPlayer)
            PlayerControls.BindPlayer(null);   // the body stays until the room has taken it away, but has nothing in hand, and nothing to aim at
        deathRoutine = StartRoutine(steps);
    }
}
