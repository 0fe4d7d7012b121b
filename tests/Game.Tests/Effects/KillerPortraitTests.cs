using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class KillerPortraitTests
{
    /// <summary>The guns of those who stood beside the killer hung in the air.</summary>
    [Fact]
    public void Others_fade_with_what_they_hold_and_the_killer_does_not()
    {
        using var room = new PlayersInRoom(3);
        PlayerController killer = room.Join(0, Team.Tr), other = room.Join(1, Team.Tr);
        room.Join(2, Team.Ct);
        room.Give(killer, WeaponId.AKR);
        room.Give(other, WeaponId.P90);
        room.RunUntil(() => room.Copy(2, killer)?.Weaponry.HasWeapon(WeaponId.AKR) == true && room.Copy(2, other)?.Weaponry.HasWeapon(WeaponId.P90) == true);

        using World.Scope scope = room[2].Enter();
        Material?[] before = MaterialsOf(room.Copy(2, other)!);
        Assert.True(before.Length > 1, "The gun has no parts.");
        using (new KillerPortrait(new SceneObject("Eyes").Add(new Camera()), killer.OwnerId))
        {
            Assert.All(MaterialsOf(room.Copy(2, other)!), material => Assert.Equal(Shading.Glass, material?.Shading));
            Assert.DoesNotContain(MaterialsOf(room.Copy(2, killer)!), material => material?.Shading == Shading.Glass);
        }

        Assert.Equal(before, MaterialsOf(room.Copy(2, other)!));
    }

    /// <summary>Of the body and the weapon in hand.</summary>
    static Material?[] MaterialsOf(PlayerController player) =>
        [player.CharacterLodGroup.CurrentRenderer.Material, .. player.Weaponry.CurrentWeapon!.Owner.GetAllBelow<MeshRenderer>().Select(part => part.Material)];
}
