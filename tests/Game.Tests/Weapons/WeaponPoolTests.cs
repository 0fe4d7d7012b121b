/*
 * Follows one pooled weapon through its round: taken from WeaponManager, attached to a player,
 * activated, holstered, returned and taken again. Whether it is seen is judged by its running
 * renderers that have a mesh, not by a flag of the controller.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public class WeaponPoolTests
{
    [Fact]
    public void A_weapon_lies_in_the_right_hand_and_shows_only_when_it_is_taken()
    {
        using var room = new PlayersInRoom(1);
        PlayerController player = room.Join(0);
        using World.Scope scope = room[0].Enter();
        WeaponController gun = WeaponManager.Instance.Get(WeaponId.AKR, 0);
        gun.AttachToPlayer(player);
        Assert.False(IsSeen(gun));

        gun.Activate(player.SimulationTime);
        Assert.True(IsSeen(gun));
        Assert.True(gun.Transform.Parent!.Owner.Parent == player.BipedMap!.RequireBone(BoneId.RightHand).Owner);

        gun.Holster();
        gun.SetVisible(true);
        // Being holstered outweighs SetVisible(true).
        Assert.False(IsSeen(gun));

        WeaponManager.Instance.Return(gun);
        Assert.Null(gun.Player);
        // A weapon can be returned once for each taking; after that the pool hands out the same
        // object again.
        Assert.Throws<KeyNotFoundException>(() => WeaponManager.Instance.Return(gun));
        Assert.Same(gun, WeaponManager.Instance.Get(WeaponId.AKR, 0));
    }

    static bool IsSeen(WeaponController weapon) => weapon.Owner.GetAllBelow<MeshRenderer>(includeInactive: true).Exists(r => r.IsRunning && r.Mesh != null);
}
