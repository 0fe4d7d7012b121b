/*
 * Checks in a room of two clients that a skin equipped in the owner's inventory reaches the other
 * client together with the weapon.
 */
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Items;

public class SkinsInMatchTests
{
    const int TigerM4 = 46001;

    [Fact]
    public void Others_see_the_skin_that_a_player_has_put_on()
    {
        using var room = new PlayersInRoom(2);
        PlayerController owner = room.Join(0);
        room.Join(1);
        using (room[0].Enter())
            InventoryManager.Equip(InventoryManager.Instance.FindSkin(TigerM4)!);
        room.Give(owner, WeaponId.M4);
        room.RunUntil(() => Seen() is { Id: WeaponId.M4 });
        Assert.Equal(TigerM4, Seen()!.SkinId);

        // Null until client 1 has a copy of the owner with a weapon in hand, hence the wait before
        // the assert.
        WeaponController? Seen() => room.Copy(1, owner)?.Weaponry.CurrentWeapon;
    }
}
