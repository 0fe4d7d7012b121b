/*
 * Runs a level as an endless round of lives for this client. Start connects, and the relay's
 * callbacks lead through lobby and room to PrepareLevel, which loads what players need and asks
 * for the first life. SpawnPlayer only notes the wish in wantsLife; Update fulfils it once the
 * client is in the room and its old body is gone. The PlayerListener callbacks then set up the new
 * player, or ask for the next life when it is destroyed. Subclasses hook into preparation,
 * creation and setup.
 */
using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Makes any level a playground, without menus, services or the states of a match: it joins the room of its version, sets up
/// the players, and spawns its own again whenever it is gone.
/// </summary>
public class LevelTesting : RelayComponent, PlayerListener
{
    const int StreamRate = 15;

    static readonly Logger Log = Logger.Create(typeof(LevelTesting));

    /// <summary>With Alt. Ctrl crouches, so whoever sneaks would change weapons.</summary>
    static readonly ImmutableArray<(Key Key, WeaponId Weapon)> WeaponKeys =
    [
        (Key.C, WeaponId.M4), (Key.V, WeaponId.M16), (Key.B, WeaponId.AWM), (Key.A, WeaponId.AKR), (Key.S, WeaponId.AKR12),
        (Key.D, WeaponId.P90), (Key.F, WeaponId.UMP45), (Key.Q, WeaponId.SM1014), (Key.W, WeaponId.G22),
    ];

    public required LevelTestOptions Options { get; init; }

    /// <summary>
    /// Null until the first room is joined. Later it tells a return to the room from the first
    /// arrival, and its Failure tells Update that the preparation broke off.
    /// </summary>
    Routine? preparing;
    /// <summary>
    /// Keeps the alert to a single one, as the failure stays on the routine and Update sees it each
    /// frame.
    /// </summary>
    bool hasFailed;
    /// <summary>
    /// Set by SpawnPlayer and cleared by Update when it makes the body. It stays set as long as the
    /// room or the end of the old body is awaited.
    /// </summary>
    bool wantsLife;

    /// <summary>The camera of the player's eyes. A world that nobody looks into has none.</summary>
    public Camera? MainCamera { get; init; }

    /// <summary>The camera of the first-person arms.</summary>
    public Camera? FpsCamera { get; init; }

    /// <summary>This client's player while they live.</summary>
    protected PlayerController? LocalPlayer { get; private set; }

    /// <summary>Nothing wounds the player, from their next life on.</summary>
    protected bool IsUnhurt { get; set; }

    public override void Start()
    {
        // Listens before it connects, so that no answer of the relay is missed.
        RelayNetworkExtension.Listeners.Add(this);
        RelayClient client = RelayNetwork.Client;
        client.StreamRate = StreamRate;
        client.Connect(Options.ServerAddress, Options.RelayPort, nameof(LevelTesting), Options.Version);
        if (!Options.IsInspector)
            return;
        TestCharacterInspector.Instance.MainCamera = MainCamera;
        TestCharacterInspector.Instance.FpsCamera = FpsCamera;
    }

    public override void OnDestroyed() => RelayNetworkExtension.Listeners.Remove(this);

    public override void OnConnectedToMaster() => RelayNetwork.Client.JoinLobby(TypedLobby.Default);

    /// <summary>
    /// The version is also the room's name, so equal versions meet. Both sides count: a team size
    /// of 10 gives 20 places. The number must fit a byte, so the team size may be 127 at most.
    /// </summary>
    public override void OnJoinedLobby() => RelayNetwork.Client.JoinOrCreateRoom(
        Options.Version, new RoomOptions { MaxPlayers = (byte)(2 * Options.MaxTeamSize) }, TypedLobby.Default);

    public override void OnJoinedRoom()
    {
        Log.Debug($"Joined the room {Options.Version}.");
        if (preparing != null)
        {
            // The line was lost, and with it the player.
            if (!Options.IsInspector)
                SpawnPlayer();
            return;
        }

        // Started once only; pools and managers survive a lost line and are not made again.
        preparing = StartRoutine(PrepareLevel());
    }

    public override void OnJoinRoomFailed(short code, string message) => Log.Error($"The room {Options.Version} can't be joined: {message} ({code}).");

    public override void OnConnectFailed(DisconnectCause cause) =>
        Log.Error($"There is no relay at {Options.ServerAddress}:{Options.RelayPort} ({cause}).");

    /// <summary>Takes the player away if there is one; when they are gone, the next life begins at another place.</summary>
    public void SpawnPlayer()
    {
        // Works with and without a living player: with one, Update waits until the body is gone;
        // without one, it spawns at the next chance.
        wantsLife = true;
        PlayerManager.Instance.LocalPlayer?.DestroyPlayer();
    }

    public override void Update(float seconds)
    {
        if (preparing is { Failure: { } failure } && !hasFailed)
        {
            hasFailed = true;
            RelayNetwork.Client.IsMessageQueueRunning = true;   // else the line would be lost, too, and nobody know why
            Dialogs.ShowAlert(LocalizedTerms.Common.Error, failure.Message);
        }

        GiveWeaponsByKeys();
        // All three must hold at once. If the line is lost in between, the wish remains and is
        // fulfilled after the return.
        if (!wantsLife || !RelayNetwork.Client.InRoom || PlayerManager.HasOwnBody)
            return;
        // Cleared before the body is made, so a new wish that arises meanwhile is not wiped out.
        wantsLife = false;
        Team team = PickTeam();
        // The side is drawn once, then used for the relay player, the spawn point and the body
        // alike, so the three agree.
        RelayNetwork.Client.LocalPlayer.SetTeam(team);
        InstantiatePlayer(team, new SpawnPointSelector().Pick(team));
    }

    public virtual void OnLocalPlayerInstantiated(PlayerController player) => SetUpLocalPlayer(player);

    /// <summary>
    /// Lets go of the controls and the reference before it asks for the next life. Outside a room
    /// it asks for none; OnJoinedRoom does that after the return.
    /// </summary>
    public virtual void OnLocalPlayerDestroyed(PlayerController player)
    {
        PlayerControls.Instance?.BindPlayer(null);
        LocalPlayer = null;
        if (RelayNetwork.Client.InRoom)
            SpawnPlayer();
    }

    public virtual void OnRemotePlayerInstantiated(PlayerController player)
    {
        if (Options.IsInspector && MainCamera != null)
            Watch(player, MainCamera);
    }

    public virtual void OnRemotePlayerDestroyed(PlayerController player)
    {
    }

    /// <summary>
    /// The order matters: messages are held back while effects, weapons and characters are loaded,
    /// then the pool and the listener are put in place, and only then do messages run again. What
    /// is made for the room relies on all of these. An exception on the way ends the routine, and
    /// Update reports it.
    /// </summary>
    protected virtual IEnumerator<Wait> PrepareLevel()
    {
        // Nothing of the room arrives before there is something to make it of.
        RelayClient client = RelayNetwork.Client;
        client.IsMessageQueueRunning = false;
        if (MainCamera != null)
            EffectsBootstrap.InitializeAll(MainCamera, Options.Level);
        WeaponManager.Instance.InitializeAll();
        WeaponManager.Instance.SetUnlimitedReserve(true);   // nobody sells any here
        PlayerManager players = PlayerManager.Instance;
        var ct = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json");
        var tr = ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json");
        players.SetUpPools("ct", ct, "tr", tr, countPerKey: 2);
        RagdollManager.Instance.CreatePools(ct, tr, countPerKey: 2);
        HitManager.Instance.SetFriendlyFire(true);
        yield return Wait.Frame;

        var pool = new MatchPrefabPool();
        if (Options.HasDrops)
            pool.RegisterSingle<WeaponDropManager>();
        if (Options.HasBomb)
            pool.RegisterSingle<BombManager>();
        // Has to be set before the messages run and before the managers below are created, since
        // it holds their prefabs.
        RelayNetwork.Pool = pool;
        players.AddListener(this);
        client.IsMessageQueueRunning = true;
        if (Options.HasDrops)
            yield return Wait.For(WeaponDropManager.Create());
        // Waited for before the first spawn, because the setup of a player may use the bomb at
        // once, as BombTesting does.
        if (Options.HasBomb)
            yield return Wait.For(BombManager.Create(Options.IsBombForAll ? BombManager.ForAll : null));
        if (!Options.IsInspector)
            SpawnPlayer();
    }

    protected virtual void InstantiatePlayer(Team team, SpawnPoint point) =>
        PlayerManager.Instance.InstantiateLocalPlayer(team, point.Position, point.Rotation, PlayerPropertiesExtensions.MostHealth,
            PlayerPropertiesExtensions.MostArmor, hasHelmet: true, IsUnhurt, float.MaxValue);

    /// <summary>
    /// Runs for each new life, not just the first, so an override must stand being called again. It
    /// calls the base first to have controls, view and weapons in place.
    /// </summary>
    protected virtual void SetUpLocalPlayer(PlayerController player)
    {
        LocalPlayer = player;
        PlayerControls.Instance?.BindPlayer(player);
        // Any other mode leaves both cameras as they are.
        if (Options.ViewMode == ViewMode.FPS)
        {
            LookThroughEyes(player);
        }
        else if (Options.ViewMode == ViewMode.TPS)
        {
            player.SwitchToThirdPerson();
            MainCamera?.Owner.GetOrAdd<CameraCharacterFollower>().Follow(player.Transform);
        }

        foreach (WeaponId weapon in Options.Weapons)
            player.Weaponry.GiveWeapon(weapon, WeaponTakeMode.SetAndTakeByPriority);
    }

    /// <summary>
    /// The cameras are handed over before the switch to first person. Each may be missing, and is
    /// then left out.
    /// </summary>
    protected void LookThroughEyes(PlayerController player)
    {
        if (MainCamera != null)
            player.SetMainCamera(MainCamera);
        if (FpsCamera != null)
            player.SetFpsCamera(FpsCamera);
        player.SwitchToFirstPerson();
    }

    /// <summary>Whoever came last is watched: through their eyes, or from behind.</summary>
    void Watch(PlayerController player, Camera camera)
    {
        const float distance = 3, speed = 8, lag = 1;
        PlayerControls.Instance?.BindPlayer(player);
        if (Options.ViewMode == ViewMode.FPS)
        {
            // Whoever was looked through until now gets their outside view back before the camera
            // moves into the next player.
            camera.Owner.Get<PlayerMainCamera>()?.Player?.SwitchToThirdPerson();
            TestCharacterInspector.Instance.Inspect(player);
            return;
        }

        // The follower stays on the camera and is used again, so later players only change its
        // target.
        PlayerFollowCamera follower = camera.Owner.Get<PlayerFollowCamera>() ?? camera.Owner.Add(new PlayerFollowCamera
        {
            Rotation = PlayerFollowCamera.RotationMode.FreeRotation, Distance = distance, FollowSpeed = speed, MaxLag = lag,
        });
        follower.SetTarget(player.Transform);
    }

    void GiveWeaponsByKeys()
    {
        // Without a living player or without Alt the keys do nothing here, and keep their other
        // meanings.
        if (LocalPlayer == null || !World.Input.IsDown(Key.LeftAlt))
            return;
        foreach (var (key, weapon) in WeaponKeys)
        {
            if (World.Input.WentDown(key))
                LocalPlayer.Weaponry.GiveWeapon(weapon, WeaponTakeMode.SetAndTake);
        }
    }

    /// <summary>
    /// A side from the options is kept for each life. For None a 0 gives Ct and any other draw Tr,
    /// so the side may change from one life to the next.
    /// </summary>
    Team PickTeam() => Options.Team != Team.None ? Options.Team : World.Random.Range(0, 2) == 0 ? Team.Ct : Team.Tr;
}
