using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// Where the bomb is and what becomes of it, the same on every client: each works it out from the room's calls, in their order. So
/// nothing here depends on who is alive or master now: whoever joins later must come to the same. Only the bomb mode has it.
/// </summary>
public sealed partial class BombManager : SceneRelayBehavior<BombManager>
{
    /// <summary>The carrier of a round whose bomb nobody has claimed yet.</summary>
    const int NoBomberYet = -2;

    /// <summary>Nobody carries the bomb, or nobody defuses it.</summary>
    const int Nobody = -1;

    static readonly Logger Log = Logger.Create(typeof(BombManager));

    BombSite[] sites = [];
    BombParameters bomb = null!;
    DefuseKitParameters kit = null!;
    PlantedBombController planted = null!;

    /// <summary>The player object that carries the bomb.</summary>
    int bomberViewId = NoBomberYet;

    /// <summary>The player object that defuses it.</summary>
    int sapperViewId = Nobody;

    int planter;
    int defuser;
    BombSite? site;

    /// <summary>Never hears of what happened before this client joined.</summary>
    public BombListener? Listener { get; set; }

    public IReadOnlyList<BombSite> BombSites => sites;

    /// <summary>This round's bomb has been given to somebody, whatever has become of it since.</summary>
    public bool HasBomber => bomberViewId != NoBomberYet;

    /// <summary>It stands there, also when it is defused or has exploded, until the next round.</summary>
    public bool IsPlanted => planted.IsPlanted;

    /// <summary>The planted bomb is defused or has exploded.</summary>
    public bool IsDone { get; private set; }

    public bool IsDefused { get; private set; }

    public bool IsExploded => IsDone && !IsDefused;

    /// <summary>Server time, like the other times here.</summary>
    public double PlantTime => planted.PlantTime;

    /// <summary>When a planted bomb goes off, unless somebody defuses it.</summary>
    public double DetonationTime => PlantTime + bomb.DetonationDuration;

    /// <summary>Until a planted bomb goes off.</summary>
    public double SecondsLeft => Math.Clamp(DetonationTime - RelayNetwork.Client.ServerTime, 0, bomb.DetonationDuration);

    /// <summary>Of a planted bomb: 1 at first, 0 when it goes off.</summary>
    public float FuseLeft => (float)(SecondsLeft / bomb.DetonationDuration);

    /// <summary>What is left of the fuse, as <see cref="FuseLeft"/> counts it, when the last moment has come to begin to defuse.</summary>
    public float LastChance => kit.DefuseDuration / bomb.DetonationDuration;

    public double DefuseStartTime { get; private set; }

    /// <summary>Whoever defuses won't be done before the bomb goes off.</summary>
    public bool IsDefuseTooLate => DefuseStartTime + kit.DefuseDuration >= DetonationTime;

    /// <summary>Only of a bomb that has exploded.</summary>
    public double ExplosionTime => IsExploded ? DetonationTime : throw new InvalidOperationException("The bomb has not exploded.");

    /// <summary>Only of a defused bomb.</summary>
    public double DefuseEndTime => IsDefused ? DefuseStartTime + kit.DefuseDuration : throw new InvalidOperationException("The bomb is not defused.");

    /// <summary>Null before the plant, and when the player has left.</summary>
    public RelayPlayer? Planter => RelayNetwork.Client.Room?.GetPlayer(planter);

    /// <summary>Null unless the bomb is defused, and when the player has left.</summary>
    public RelayPlayer? Defuser => RelayNetwork.Client.Room?.GetPlayer(defuser);

    /// <summary>Only of a planted bomb, like the next two.</summary>
    public Vector3 BombPosition => PlantedBomb.Position;

    /// <summary>For cameras that look at it.</summary>
    public Transform PlantedBomb => IsPlanted ? planted.Transform : throw new InvalidOperationException("The bomb is not planted.");

    public BombSite BombSiteOfBomb => site ?? throw new InvalidOperationException("The bomb is not planted.");

    /// <summary>For tools that compare clients, like the next one.</summary>
    internal int BomberViewId => bomberViewId;

    internal int SapperViewId => sapperViewId;

    public override void OnPoolCreate()
    {
        base.OnPoolCreate();
        sites = [.. World.FindComponents<BombSite>()];
        if (sites.Length == 0)
            throw new InvalidOperationException("The level has no bomb site.");
        bomb = (BombParameters)WeaponResources.LoadParameters(WeaponId.Bomb);
        kit = (DefuseKitParameters)WeaponResources.LoadParameters(WeaponId.DefuseKit);
        planted = new SceneObject("PlantedBomb", Owner).Add(new PlantedBombController());
        planted.Initialize(bomb, (BombSoundParameters)WeaponResources.LoadSoundParameters(WeaponId.Bomb));
    }

    public override void PostInitialize(object?[]? data)
    {
        base.PostInitialize(data);
        ReadRules(data);
        BindWeaponDropManager(WeaponDropManager.Instance);
    }

    public override void OnReturnToPool()
    {
        weaponry = null;
        hitController = null;
        Reset();
        UnbindWeaponDropManager();
        base.OnReturnToPool();
    }

    /// <summary>The player carries the bomb.</summary>
    public bool IsBomber(RelayPlayer player) => bomberViewId > 0 && OwnerActorOf(bomberViewId) == player.ActorNumber;

    public bool IsBomberView(RelayView view) => bomberViewId > 0 && view.ViewId == bomberViewId;

    public bool IsInBombSite(Transform place)
    {
        foreach (BombSite candidate in sites)
        {
            if (candidate.Contains(place.Position))
                return true;
        }

        return false;
    }

    /// <summary>For whoever kneels down before the planted bomb.</summary>
    public void TurnBombTowards(Vector3 place) => planted.TurnTowards(place);

    /// <summary>Before a new round: there is no bomb until somebody claims it. Master client only.</summary>
    public void ClearBomb()
    {
        if (!RelayNetwork.Client.IsMasterClient || NetView.Object is not { } networked)
            throw new InvalidOperationException("Only the master client takes the bomb away.");
        RelayNetwork.Client.RemoveKeptCalls(networked);
        NetView.Call(nameof(ClearViaServer), CallKeeping.InRoom);
    }

    [RelayCall]
    void SetInitBomberIsMeViaServer(int bomberViewId, Vector3 position, Vector3 forward, MessageInfo info)
    {
        if (!IsSentBy(bomberViewId, info) || !IsOnSide(Team.Tr, info, "claimed the bomb"))
            return;
        if (HasBomber)
        {
            Log.Debug($"Player {info.SenderActorNumber} came too late to get the bomb.");
            return;
        }

        (lastPosition, lastForward) = (position, forward);
        (carriedSince, foundAt) = (info.Time, null);
        SetBomber(bomberViewId);
    }

    [RelayCall]
    void PlantBombViaServer(int bomberViewId, Vector3 position, float yRotation, MessageInfo info)
    {
        if (IsOwnNews(info))
            IsPlantRequestPending = false;
        if (!IsSentBy(bomberViewId, info))
            return;
        if (bomberViewId != this.bomberViewId)
        {
            Log.Warning($"{bomberViewId} wanted to plant the bomb, but {this.bomberViewId} has it.");
            return;
        }

        if (FindSite(position) is not { } place)
        {
            Log.ErrorOf(info.SenderActorNumber, $"planted the bomb at {position}, which is no bomb site; ignored.", Owner);
            return;
        }

        if (!CanHavePlanted(position, info))
            return;
        site = place;
        planter = info.SenderActorNumber;
        planted.Plant(position, yRotation, info.Time, OnBeep);
        SetBomber(Nobody);
        if (!info.IsReplay)
            Listener?.OnBombPlanted(info.Sender, bomb.DetonationDuration);
    }

    [RelayCall]
    void StartDefuseViaServer(int sapperViewId, int currentSapperViewId, MessageInfo info)
    {
        if (IsOwnNews(info))
            IsDefuseRequestPending = false;
        if (!IsSentBy(sapperViewId, info) || !IsOnSide(Team.Ct, info, "defused the bomb") || !IsPlanted || IsDone || (this.sapperViewId != Nobody && this.sapperViewId != currentSapperViewId))
            return;   // somebody else was faster, or the round is over
        this.sapperViewId = sapperViewId;
        DefuseStartTime = info.Time;
        if (IsOwnNews(info))
            Listener?.OnDefuseStarted();
    }

    /// <summary>The defuser has let go, or has died or left: then the master client may say so, too.</summary>
    [RelayCall]
    void BreakDefuseViaServer(int sapperViewId, MessageInfo info)
    {
        if (IsOwnNews(info))
            isBreakRequested = false;
        bool isAllowed = info.SenderWasMaster || OwnerActorOf(sapperViewId) == info.SenderActorNumber;
        if (isAllowed && sapperViewId == this.sapperViewId && !IsDone)
            this.sapperViewId = Nobody;
    }

    /// <summary>Anybody may say that it is time. What has happened follows from the plant and the defuse.</summary>
    [RelayCall]
    void DoneViaServer(MessageInfo info)
    {
        if (IsOwnNews(info))
            isDoneSent = false;
        if (!IsPlanted || IsDone || FindOutcome(info.Time) is not { } isDefused)
            return;   // too early by the relay's clock, or told already
        IsDone = true;
        IsDefused = isDefused;
        if (isDefused)
            EndByDefuse(info);
        else
            EndByExplosion(info);
    }

    [RelayCall]
    void FixInactiveBomberViaServer(int bomberViewId, Vector3 position, Vector3 direction, MessageInfo info)
    {
        if (IsOwnNews(info))
            isDropRequested = false;
        if (!info.SenderWasMaster)
            Log.WarningOf(info.SenderActorNumber, "wanted to drop somebody else's bomb without being the master; ignored.");
        else if (bomberViewId == this.bomberViewId)
            WeaponDropManager.Instance.DropLocally(new WeaponDropState(0, WeaponId.Bomb, 0, position, default, direction, bomberViewId, 0, 0));
    }

    [RelayCall]
    void ClearViaServer(MessageInfo info)
    {
        if (info.SenderWasMaster)
            Reset();
        else
            Log.WarningOf(info.SenderActorNumber, "wanted to take the bomb away without being the master; ignored.");
    }

    /// <summary>Something that this client has just sent, and not what it finds when it comes back into the room.</summary>
    static bool IsOwnNews(MessageInfo info) => !info.IsReplay && IsFromLocalPlayer(info);

    /// <summary>Players act for themselves only.</summary>
    bool IsSentBy(int viewId, MessageInfo info)
    {
        if (OwnerActorOf(viewId) == info.SenderActorNumber)
            return true;
        Log.ErrorOf(info.SenderActorNumber, $"did something with the bomb in the name of {viewId}; ignored.", Owner);
        return false;
    }

    /// <summary>Whether the bomb is defused at a time, true, or has exploded, false. Null while it still ticks.</summary>
    bool? FindOutcome(double time)
    {
        if (sapperViewId != Nobody && time >= DefuseStartTime + kit.DefuseDuration && !IsDefuseTooLate)
            return true;
        return time >= DetonationTime ? false : null;
    }

    void EndByDefuse(MessageInfo info)
    {
        defuser = OwnerActorOf(sapperViewId);
        planted.ShowDefuse(isHeard: !info.IsReplay);
        if (!info.IsReplay)
            Listener?.OnBombDefused(Defuser, (float)(DetonationTime - DefuseEndTime));
    }

    void EndByExplosion(MessageInfo info)
    {
        planted.Explode(isSeen: !info.IsReplay);
        if (info.IsReplay)
            return;
        Listener?.OnBombExploded(Planter);
        Hit();
    }

    void OnBeep() => Listener?.OnBombBeep();

    /// <summary>Whoever planted stood inside it; the ground under their hand need not be.</summary>
    BombSite? FindSite(Vector3 ground)
    {
        foreach (BombSite candidate in sites)
        {
            if (Vector3.Distance(candidate.ZoneBounds.Nearest(ground), ground) <= BombController.PlantReach)
                return candidate;
        }

        return null;
    }

    void Reset()
    {
        planted.Clear();
        sapperViewId = Nobody;
        planter = defuser = 0;
        site = null;
        IsDone = IsDefused = IsDefuseRequestPending = IsPlantRequestPending = false;
        isDoneSent = isBreakRequested = isDropRequested = false;
        SetBomber(NoBomberYet);
    }
}
