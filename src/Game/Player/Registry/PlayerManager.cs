using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Player;

/// <summary>Knows the players of the match, and keeps the objects that they are made of.</summary>
public sealed class PlayerManager : LazySingleton<PlayerManager>
{
    static readonly Logger Log = Logger.Create(typeof(PlayerManager));

    readonly Dictionary<int, PlayerController> remotePlayers = [];
    readonly Dictionary<Material, Material> derivedMaterials = [];
    readonly List<PlayerListener> listeners = [];
    CharacterModelPool? ctPool;
    CharacterModelPool? trPool;
    int lastLocalViewId;

    /// <summary>
    /// Given the server time at which a life begins, the moment since which its player must not have died. All clients must answer alike, so it
    /// reads only what the room has in its order.
    /// </summary>
    public Func<double, double> LifeRule { get; set; } = static _ => double.PositiveInfinity;

    /// <summary>Nobody may fire: soldiers stand there with lowered weapons.</summary>
    public bool AreWeaponsLowered { get; set; }

    /// <summary>The player of this client, while they live.</summary>
    public PlayerController? LocalPlayer { get; private set; }

    /// <summary>The own life has ended with a lost line, and not by a deed.</summary>
    public bool IsLifeLost { get; private set; }

    /// <summary>Null before the match is set up.</summary>
    public Wardrobe? Wardrobe { get; set; }

    /// <summary>Looping over it allocates nothing.</summary>
    public Dictionary<int, PlayerController>.ValueCollection RemotePlayers => remotePlayers.Values;

    /// <summary>The names of all objects that <see cref="GetFromPool"/> has.</summary>
    public IEnumerable<string> AllPlayerIds =>
    [
        .. PoolOf(Team.Tr).Skins.Select(skin => CharacterKeys.MakeId(Team.Tr, skin)),
        .. PoolOf(Team.Ct).Skins.Select(skin => CharacterKeys.MakeId(Team.Ct, skin)),
    ];

    /// <summary>
    /// The side on which somebody did something, by the body that they had then: the same on all clients, whenever they hear of it. None for
    /// those without a body.
    /// </summary>
    public Team SideOf(MessageInfo info)
    {
        ArgumentNullException.ThrowIfNull(info);
        return AllPlayerIds.Contains(info.SenderCharacter) ? CharacterKeys.ParseId(info.SenderCharacter).Team : Team.None;
    }

    /// <summary>Builds the objects of both sides before the first player comes.</summary>
    public void SetUpPools(string ctArms, PlayerCharacters ctCharacters, string trArms, PlayerCharacters trCharacters, int countPerKey)
    {
        Layers.SetUp(World.Physics);
        ctPool = new CharacterModelPool(ctArms, ctCharacters, countPerKey);
        trPool = new CharacterModelPool(trArms, trCharacters, countPerKey);
        Wardrobe = new Wardrobe(ctCharacters, trCharacters);
        VideoSettingsStore.Instance.ModelQualityChanged += RefreshLodGroups;
        VideoSettingsStore.Instance.MaterialQualityChanged += RefreshModels;
    }

    public override void OnDestroyed()
    {
        if (ctPool != null)
        {
            VideoSettingsStore.Instance.ModelQualityChanged -= RefreshLodGroups;
            VideoSettingsStore.Instance.MaterialQualityChanged -= RefreshModels;
        }

        base.OnDestroyed();
    }

    /// <summary>Added twice, a listener is called once.</summary>
    public void AddListener(PlayerListener listener)
    {
        if (!listeners.Contains(listener))
            listeners.Add(listener);
    }

    public void RemoveListener(PlayerListener listener) => listeners.Remove(listener);

    public PlayerController? GetPlayer(int actorNumber) => remotePlayers.GetValueOrDefault(actorNumber);

    public bool HasPlayer(int actorNumber) => remotePlayers.ContainsKey(actorNumber);

    /// <summary>
    /// Whether the room may still have a body of this client's player, coming or going. After a lost connection that isn't known
    /// before everything has come back.
    /// </summary>
    public static bool HasOwnBody => RelayNetwork.Client.IsCatchingUp || BodyOf(RelayNetwork.Client.LocalPlayer.ActorNumber) != null;

    /// <summary>The body that an actor has in the room, also while it is coming or going.</summary>
    public static PlayerController? BodyOf(int actorNumber)
    {
        foreach (RelayObject item in RelayNetwork.Client.AllObjects)
        {
            if (item.OwnerActorNumber == actorNumber && (item.Instance as SceneObject)?.Get<PlayerController>() is { } body)
                return body;
        }

        return null;
    }

    /// <summary>
    /// Begins a life of this client's player, when the last one's body has gone. Listeners hear of it when the room has it in
    /// its order.
    /// </summary>
    public void InstantiateLocalPlayer(
        Team team, Vector3 position, Quaternion rotation, int health, int armor, bool hasHelmet, bool untouchable, float untouchableDuration)
    {
        if (HasOwnBody)
        {
            Log.Error("The room still has a body of this player; destroy it and wait until it has gone before a new life begins.");
            return;
        }

        string id = CharacterKeys.MakeId(team, PoolOf(team).FreeSkin(Wardrobe!.SkinOf(RelayNetwork.Client.LocalPlayer, team)));
        if (RelayNetwork.Client.InstantiateCharacter(id, position, rotation)?.Instance is SceneObject item)
            item.GetRequiredComponent<PlayerController>().SendInstantiate(health, armor, hasHelmet, untouchable, untouchableDuration);
        else
            Log.Error($"No player object {id} could be made: this client is in no room, or the room's objects don't come from this pool.");
    }

    /// <summary>An object for a name that the relay gives, ready at its place.</summary>
    public SceneObject GetFromPool(string id, Vector3 position, Quaternion rotation)
    {
        var (team, skin) = CharacterKeys.ParseId(id);
        PlayerController player = PoolOf(team).GetFromPool(skin);
        player.Owner.Name = id;
        player.Transform.SetPose(position, rotation);
        player.Owner.Active = true;
        player.Initialize(team);
        return player.Owner;
    }

    public void ReturnToPool(SceneObject item)
    {
        if (item.Get<PlayerController>() is not { } player)
        {
            Log.Error("This is no player object; it can't go back to the players' pool.", item);
            return;
        }

        var (team, _) = CharacterKeys.ParseId(item.Name);
        try
        {
            player.OnReturnToPool();
        }
        finally
        {
            item.Active = false;
            PoolOf(team).ReturnToPool(player);
        }
    }

    /// <summary>A look with the texture of another one. The same pair gives the same material again.</summary>
    public Material GetDerivedMaterial(Material? source, Material template)
    {
        if (source?.Texture == null)
            return template;
        if (!derivedMaterials.TryGetValue(source, out Material? derived))
        {
            derived = new Material { Name = template.Name, Shading = template.Shading, Tint = template.Tint, Texture = source.Texture };
            derivedMaterials.Add(source, derived);
        }

        return derived;
    }

    internal void OnLocalInstantiateEvent(PlayerController player)
    {
        if (!player.NetView.IsMine || player == LocalPlayer)
        {
            Log.Error("This player is not of this client, or is known already.", player.Owner);
            return;
        }

        LocalPlayer?.DestroyPlayer();
        LocalPlayer = player;
        int viewId = player.NetView.ViewId;
        if (viewId == lastLocalViewId)
        {
            IsLifeLost = true;
            player.RequestDie();   // a life that has ended can't go on
            return;
        }

        IsLifeLost = false;
        lastLocalViewId = viewId;
        Wardrobe?.Note(player.OwnerId, player.Owner.Name);
        foreach (PlayerListener listener in listeners.ToArray())
            listener.OnLocalPlayerInstantiated(player);
    }

    internal void OnRemoteInstantiateEvent(PlayerController player)
    {
        remotePlayers[player.OwnerId] = player;
        Wardrobe?.Note(player.OwnerId, player.Owner.Name);
        foreach (PlayerListener listener in listeners.ToArray())
            listener.OnRemotePlayerInstantiated(player);
    }

    internal void OnLocalDestroyEvent(PlayerController player)
    {
        if (player != LocalPlayer)
            return;
        LocalPlayer = null;
        foreach (PlayerListener listener in listeners.ToArray())
            listener.OnLocalPlayerDestroyed(player);
    }

    internal void OnRemoteDestroyEvent(PlayerController player, int actorNumber)
    {
        // The next life may have begun before this one's object has gone.
        if (remotePlayers.GetValueOrDefault(actorNumber) == player)
            remotePlayers.Remove(actorNumber);
        foreach (PlayerListener listener in listeners.ToArray())
            listener.OnRemotePlayerDestroyed(player);
    }

    CharacterModelPool PoolOf(Team team) => team switch
    {
        Team.Ct => ctPool,
        Team.Tr => trPool,
        _ => throw new InvalidOperationException("A player without a side has no object."),
    } ?? throw new InvalidOperationException("The players' pools are not set up yet.");

    void RefreshLodGroups()
    {
        ctPool!.RefreshLodGroups();
        trPool!.RefreshLodGroups();
    }

    void RefreshModels()
    {
        ctPool!.SetUpAll();
        trPool!.SetUpAll();
    }
}
