/*
 * Stirs up a room as a client that isn't its master. Each call of Act rolls once for a deed of
 * WildDeeds and, while both managers exist and a local body stands, once more for a call in
 * DoSomething. Those calls go out through the views of the bomb, the drops or the own body, filled
 * partly with ids this client knows and partly with random values. WildDeeds draws from the same
 * WorldRandom, so an added or removed draw shifts all that follow. A wish for a new life outlasts
 * the frame in wantsLife.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// What a changed client sends while its player plays on: calls about the bomb, the weapons on the ground, hits and new lives, as no honest
/// one would, and anything else at random. The others must still agree about everything, and the match must go on.
/// </summary>
public sealed class HostilePlayer(WorldRandom random)
{
    /// <summary>
    /// Used for two separate rolls: on average each comes up once in ten frames, and both together
    /// once in a hundred.
    /// </summary>
    const float DeedsInAFrame = 0.1f;

    readonly WildDeeds wild = new(random);
    bool wantsLife;

    /// <summary>A frame in the world of the client.</summary>
    public void Act()
    {
        // The master client rules over the match by right.
        if (RelayNetwork.Client.IsCatchingUp || RelayNetwork.Client.IsMasterClient)
            return;
        if (random.Chance(DeedsInAFrame))
            wild.Do();
        // DoSomething and RandomSite use both managers without asking again, so this must stay
        // before them. The wild deeds above need neither.
        if (!BombManager.Exists || !WeaponDropManager.Exists)
            return;
        if (PlayerManager.Instance.LocalPlayer is { } own)
        {
            if (random.Chance(DeedsInAFrame))
                DoSomething(own);
        }
        else if (wantsLife && !PlayerManager.HasOwnBody && GameController.LocalTeam is not Team.None and var side)
        {
            // Cleared before the body is made, so one wish gives one body.
            wantsLife = false;
            PlayerManager.Instance.InstantiateLocalPlayer(side, RandomSite(), Quaternion.Identity, PlayerPropertiesExtensions.MostHealth,
                PlayerPropertiesExtensions.MostArmor, hasHelmet: true, untouchable: true, untouchableDuration: 1000);
        }
    }

    void DoSomething(PlayerController own)
    {
        BombManager bomb = BombManager.Instance;
        int body = own.NetView.ViewId;
        // The upper end is exclusive, so this gives 0 to 13. Paired numbers come up twice as
        // often: 2 in 14 against 1 in 14. Cases 11 and 12 roll again and happen once in 140; when
        // that roll fails, no case matches and the frame passes without a deed.
        switch (random.Range(0, 14))
        {
            case 0:
                Tell("SetInitBomberIsMeViaServer", body, RandomSite(), Vector3.UnitX);
                break;
            case 1:
                // Half of the calls name the own body, whether or not it carries the bomb, and
                // half the carrier known to the room, who is usually somebody else.
                Tell("PlantBombViaServer", random.Chance(0.5f) ? body : bomb.BomberViewId, RandomSite(), 0f);
                break;
            case 2 or 3:
                Tell("StartDefuseViaServer", body, bomb.SapperViewId);
                break;
            case 4:
                Tell("BreakDefuseViaServer", bomb.SapperViewId);
                break;
            case 5:
                Tell("DoneViaServer");
                break;
            case 6:
                Tell("FixInactiveBomberViaServer", bomb.BomberViewId, RandomSite(), Vector3.UnitX);
                break;
            case 7:
                Tell("ClearViaServer");
                WeaponDropManager.Instance.NetView.Call("ClearViaServer", CallKeeping.InRoom, random.Range(0, 100));
                break;
            case 8 or 9:
                TakeFromAfar(body);
                break;
            case 10:
                // Made up from nothing: the own weapons aren't looked at and lose nothing. Half of
                // these drops are bombs.
                var thrown = new WeaponDropState(0, random.Chance(0.5f) ? WeaponId.Bomb : WeaponId.AWM, 0, RandomSite(), default, Vector3.UnitX, body, 5, 5);
                WeaponDropManager.Instance.NetView.Call("DropViaServer", CallKeeping.InRoom, NetRecord.ToBytes(thrown));
                break;
            case 11 when random.Chance(0.1f):
                Shoot(own, 30);
                break;
            case 12 when random.Chance(0.1f):
                // The new body can't come in this call. Act makes it in a later frame, once
                // LocalPlayer is null, HasOwnBody is false and a side is set.
                wantsLife = true;
                own.DestroyPlayer();
                break;
            case 13:
                own.NetView.Call("InstantiateViaServer", CallKeeping.WithObject, 100, 100, true, true, 1000f);
                RelayNetwork.Client.Instantiate(PlayerManager.Instance.AllPlayerIds.First(), default, Quaternion.Identity);
                break;
        }
    }

    void TakeFromAfar(int body)
    {
        IReadOnlyList<WeaponDropController> drops = WeaponDropManager.Instance.Drops;
        if (drops.Count == 0)
            return;
        WeaponDropController drop = drops[random.Range(0, drops.Count)];
        // Carries the drop's present generation, so the request fits the drop as this client sees
        // it. How far away the drop lies isn't asked.
        var wish = new WeaponTakeRequest(drop.DropId, body, drop.State.Generation);
        WeaponDropManager.Instance.NetView.Call("TakeViaServer", CallKeeping.InRoom, NetRecord.ToBytes(wish));
    }

    void Shoot(PlayerController own, int times)
    {
        // Null when nobody else is on another side; the loop then runs through without a hit.
        PlayerController? victim = PlayerManager.Instance.RemotePlayers.FirstOrDefault(other => other.Team != own.Team);
        var part = new HitboxHit(default, Vector3.One, 0, 10, 0, BoneId.Hip, false);
        for (int i = 0; i < times; i++)
            victim?.HitController.Hit(new HitData { WeaponId = WeaponId.AWM, Direction = Vector3.UnitZ, Hits = [part] }, own.HitController);
    }

    Vector3 RandomSite()
    {
        IReadOnlyList<BombSite> sites = BombManager.Instance.BombSites;
        Bounds zone = sites[random.Range(0, sites.Count)].ZoneBounds;
        // The middle of the zone, lowered to its floor: a zone from 2 to 6 in height gives Y = 2,
        // not 4.
        return zone.Centre with { Y = zone.Least.Y };
    }

    static void Tell(string call, params object?[] arguments) => BombManager.Instance.NetView.Call(call, CallKeeping.InRoom, arguments);
}
