using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>What this client does about the bomb: its player's wishes, and what it tells the room when somebody has to.</summary>
public sealed partial class BombManager
{
    /// <summary>Where the explosion meets a body: it lifts those who are near. Metres.</summary>
    const float ChestHeight = 1.2f;

    /// <summary>This client's player while they live.</summary>
    WeaponryController? weaponry;
    PlayerHitController? hitController;

    /// <summary>Eyes and view of whoever carries the bomb, as this client saw them last.</summary>
    Vector3 lastPosition;
    Vector3 lastForward;

    /// <summary>These are under way. Each is over when the call comes back, whatever it has changed.</summary>
    bool isDropRequested;
    bool isBreakRequested;
    bool isDoneSent;

    /// <summary>This client's player has planted the bomb, but the room doesn't know yet.</summary>
    public bool IsPlantRequestPending { get; private set; }

    /// <summary>The wish of this client's player to defuse is under way.</summary>
    public bool IsDefuseRequestPending { get; private set; }

    public bool IsLocalBomber => weaponry is { } own && bomberViewId > 0 && own.NetView.ViewId == bomberViewId;

    /// <summary>This client's player defuses the bomb and has not let go.</summary>
    public bool IsLocalSapper => weaponry is { } own && own.NetView.ViewId == sapperViewId && !isBreakRequested;

    /// <summary>Somebody defuses the bomb and lives.</summary>
    public bool IsSapperAlive => RelayNetwork.Client.FindObject(sapperViewId)?.Owner is { IsInactive: false } sapper && !sapper.IsDead();

    /// <summary>Gives the player the bomb, or takes it away, as the room knows it. Binding the same player again changes nothing.</summary>
    public void BindPlayer(WeaponryController weaponry, PlayerHitController hitController)
    {
        ArgumentNullException.ThrowIfNull(weaponry);
        ArgumentNullException.ThrowIfNull(hitController);
        if (this.weaponry == weaponry)
            return;
        this.weaponry = weaponry;
        this.hitController = hitController;
        HandOver();
    }

    /// <summary>Requests end with the body that made them.</summary>
    public void UnbindPlayer(WeaponryController weaponry)
    {
        if (this.weaponry != weaponry)
            return;
        this.weaponry = null;
        hitController = null;
        IsPlantRequestPending = IsDefuseRequestPending = false;
    }

    public override void Update(float seconds)
    {
        if (!RelayNetwork.Client.InRoom || RelayNetwork.Client.IsCatchingUp)
            return;
        if (IsPlanted && RelayNetwork.Client.Room!.GetOrdered(RoomProperties.StateIdKey) is >= GameStateId.Winners)
            Reset();   // nothing ticks behind the result
        WatchBomber(seconds);
        WatchSapper(seconds);
        WatchTime();
    }

    /// <summary>This client's player wants the bomb of a new round. The first in the room's order gets it.</summary>
    public void ClaimInitialBomb()
    {
        if (weaponry is not { } own)
            throw new InvalidOperationException("This client has no player to carry the bomb.");
        if (HasBomber)
            throw new InvalidOperationException("This round's bomb has been given to somebody already.");
        NetView.Call(nameof(SetInitBomberIsMeViaServer), CallKeeping.InRoom, own.NetView.ViewId, own.CameraPosition, own.DropDirection);
    }

    /// <summary>
    /// Whether planting can begin here. The listener hears either way. What counts is where the carrier stands: the bomb in their hands swings out of
    /// the site when they look around at its edge.
    /// </summary>
    public bool TryStartPlanting(BombController carried)
    {
        bool isInside = IsInBombSite(carried.Player!.Transform);
        if (isInside)
            Listener?.OnPlantStarted();
        else
            Listener?.OnPlantOutsideSite();
        return isInside;
    }

    /// <summary>The bomb leaves the planter's hands when the room knows that it stands there.</summary>
    /// <param name="yRotation">Where the planter looks, in degrees.</param>
    public void PlantBomb(Vector3 position, float yRotation)
    {
        if (!IsPlantRequestPending)
            IsPlantRequestPending = NetView.Call(nameof(PlantBombViaServer), CallKeeping.InRoom, bomberViewId, position, yRotation);
    }

    /// <summary>Whether this client's player could touch a bomb that still ticks.</summary>
    /// <param name="distance">From the eyes, in metres.</param>
    public bool IsWithinDefuseReach(float distance) =>
        weaponry is { } own && IsPlanted && !IsDone && Vector3.DistanceSquared(own.CameraPosition, BombPosition) <= distance * distance;

    /// <summary>Of several players who want to defuse, the first in the room's order does.</summary>
    public void RequestStartDefuse(float distance)
    {
        if (IsDefuseRequestPending || !IsWithinDefuseReach(distance) || IsSapperAlive)
            return;
        IsDefuseRequestPending = NetView.Call(nameof(StartDefuseViaServer), CallKeeping.InRoom, weaponry!.NetView.ViewId, sapperViewId);
    }

    /// <summary>This client's player has let go.</summary>
    public void BreakDefuse()
    {
        if (!IsDefuseRequestPending && IsLocalSapper && !IsDone)
            RequestBreak();
    }

    void BindWeaponDropManager(WeaponDropManager ground)
    {
        ground.Dropped += OnDropped;
        ground.Taken += OnTaken;
        ground.DropFilter = MayDrop;
        ground.TakeFilter = (weapon, side) => weapon != WeaponId.Bomb || MayCarry(side);
    }

    void UnbindWeaponDropManager()
    {
        if (!WeaponDropManager.Exists)
            return;
        WeaponDropManager ground = WeaponDropManager.Instance;
        ground.Dropped -= OnDropped;
        ground.Taken -= OnTaken;
        ground.DropFilter = static _ => true;
        ground.TakeFilter = static (_, _) => true;
    }

    /// <summary>Two clients may let the same bomb fall: that of its carrier who dies, and the master's, who believes them gone.</summary>
    bool MayDrop(WeaponDropState state) => state.WeaponId != WeaponId.Bomb || state.OwnerViewId == bomberViewId;

    void OnDropped(WeaponDropController drop, WeaponDropState state)
    {
        if (state.WeaponId != WeaponId.Bomb)
            return;
        NoteDrop(state.Position);
        if (!IsLocalBomber && !RelayNetwork.Client.IsCatchingUp)
            Listener?.OnBombFallen();
        SetBomber(Nobody);
        drop.Owner.GetOrAdd<BombIndicator>().Play(bomb.IndicatorSignalInterval, bomb.IndicatorBrightness, loops: true);
    }

    void OnTaken(WeaponTakeRequest request, WeaponDropState state, double time)
    {
        if (state.WeaponId != WeaponId.Bomb)
            return;
        (lastPosition, lastForward) = (state.Position, default);
        carriedSince = Math.Max(carriedSince, time);
        SetBomber(request.TakerViewId);
        if (!IsLocalBomber && !RelayNetwork.Client.IsCatchingUp && RelayNetwork.Client.FindObject(request.TakerViewId)?.Owner is { } carrier)
            Listener?.OnBombTaken(carrier);
    }

    void SetBomber(int viewId)
    {
        bomberViewId = viewId;
        HandOver();
    }

    /// <summary>Only the carrier has the bomb in a slot. The gun stays in hand: a life doesn't begin unarmed.</summary>
    void HandOver()
    {
        if (weaponry is not { } own)
            return;
        bool hasBomb = own.HasWeapon(WeaponId.Bomb);
        if (hasBomb && !IsLocalBomber)
            own.RemoveWeapon(WeaponId.Bomb);
        if (hasBomb || !IsLocalBomber || own.OwnerPlayer.IsDead())
            return;
        own.GiveWeapon(WeaponId.Bomb, WeaponTakeMode.OnlySet);
        if (!RelayNetwork.Client.IsCatchingUp)
            Listener?.OnBombReceived();
    }

    /// <summary>Remembers where the carrier is. If they are gone or dead, and the bomb with them, the master client lets it fall there.</summary>
    void WatchBomber(float seconds)
    {
        if (bomberViewId < 0)
            return;
        RelayObject? body = RelayNetwork.Client.FindObject(bomberViewId);
        if (body?.Instance is SceneObject item && item.Get<PlayerController>() is { } carrier)
            (lastPosition, lastForward) = (carrier.Weaponry.CameraPosition, carrier.Weaponry.DropDirection);
        bool isFine = body?.Owner is { IsInactive: false } bomber && !IsWrongBomber(bomber, seconds);
        if (isFine || isDropRequested || !RelayNetwork.Client.IsMasterClient)
            return;
        isDropRequested = NetView.Call(nameof(FixInactiveBomberViaServer), CallKeeping.InRoom, bomberViewId, lastPosition, lastForward);
    }

    /// <summary>
    /// The dead defuse no bombs, and nobody does from afar. Their own client tells the room, or the master client if that one has gone or doesn't.
    /// </summary>
    void WatchSapper(float seconds)
    {
        if (sapperViewId == Nobody || IsDone || isBreakRequested || (IsSapperAlive && !IsWrongSapper(seconds)))
            return;
        bool isOwn = OwnerActorOf(sapperViewId) == RelayNetwork.Client.LocalPlayer.ActorNumber;
        if (isOwn || (RelayNetwork.Client.IsMasterClient && !VitalsLog.Instance.IsCatchingUp))
            RequestBreak();   // who has just joined doesn't know yet who lives
    }

    /// <summary>Every client tells that it is time, so nobody's leaving can keep the bomb from ending.</summary>
    void WatchTime()
    {
        if (isDoneSent || IsDone || !IsPlanted || FindOutcome(RelayNetwork.Client.ServerTime) is not { } isDefused || (isDefused && !IsSapperAlive))
            return;
        isDoneSent = NetView.Call(nameof(DoneViaServer), CallKeeping.InRoom);
    }

    void RequestBreak() => isBreakRequested = NetView.Call(nameof(BreakDefuseViaServer), CallKeeping.InRoom, sapperViewId);

    /// <summary>The explosion hurts this client's player, on whatever side.</summary>
    void Hit()
    {
        if (hitController is not { } victim || victim.OwnerPlayer.IsDead())
            return;
        float distance = Vector3.Distance(victim.Transform.Position, BombPosition);
        if (distance > bomb.DamageRadius)
            return;
        float share = distance / bomb.DamageRadius;
        float strength = bomb.DamageCurve.Evaluate(share);
        var hit = new HitboxHit
        {
            Bone = BoneId.Spine2,
            Damage = (int)(strength * bomb.Damage),
            Impulse = strength * bomb.Impulse,
            ArmorPenetration = bomb.ArmorPenetrationCurve.Evaluate(share) * 100,
        };
        Vector3 chest = victim.Transform.Position + new Vector3(0, ChestHeight, 0);
        victim.Hit(new HitData { Direction = Vector3.Normalize(chest - BombPosition), WeaponId = WeaponId.Bomb, Hits = [hit] }, shooter: null);
    }
}
