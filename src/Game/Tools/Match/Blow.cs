using System.Numerics;
using Quorvane.Relay;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>Hurts players without a gun: the thinnest thing that goes through the room's order as hits do.</summary>
sealed class Blow : RelayBehavior
{
    const int Damage = 25;

    /// <summary>Strikes this player. Nothing happens before the call comes back.</summary>
    public void Strike(Vector3 direction)
    {
        var writer = new NetWriter();
        new HitData
        {
            VictimPosition = Transform.Position,
            Direction = direction,
            WeaponId = WeaponId.G22,
            Hits = [new HitboxHit { Bone = BoneId.Spine2, Damage = Damage }],
        }.Serialize(writer);
        NetView.Call(nameof(StrikeViaServer), CallKeeping.WithObject, writer.Written.ToArray());
    }

    [RelayCall]
    void StrikeViaServer(byte[] hit, MessageInfo info)
    {
        var reader = new NetReader(hit);
        HitData data = reader.Record<HitData>();
        if (reader.Failed || NetView.OwnerPlayer is not { } victim)
            return;
        bool wasAlive = !victim.IsDead();
        HitManager.Instance.Hit(victim, data, info, static _ => { });
        if (wasAlive && victim.IsDead() && NetView.IsMine)
            this.GetRequiredComponent<PlayerController>().DestroyPlayer();
    }
}
