using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public sealed class SightTests
{
    [Fact]
    public void The_dot_of_a_sight_stays_where_the_shots_go_while_its_user_walks_turns_and_fires()
    {
        using var room = new PlayersInRoom(1);
        PlayerController player = room.Join(0, view: ViewMode.FPS);
        Transform eye = room.In(0, () =>
        {
            player.SetFpsCamera(new SceneObject("Eye").Add(new Camera()));
            return player.FpsCamera!.Transform;
        });
        room.Give(player, WeaponId.M4);
        room.Play(player, 2, new PlayerInput());
        room.Play(player, 0.01, new PlayerInput { Aim = true });
        room.Play(player, 0.5, new PlayerInput());
        var gun = (GunController)player.Weaponry.CurrentWeapon!;
        Assert.Equal(AimState.Aiming, gun.CurrentAimState);

        SceneObject dot = gun.Map.GetPart(WeaponPart.SightReticle)!;
        float farthest = 0;
        room.Play(player, 1, new PlayerInput { MoveX = 1, Fire = true, LookDelta = new Vector2(0, 1) }, () =>
        {
            Vector3 way = Vector3.Normalize(dot.Require<MeshRenderer>().Bounds.Centre - eye.Position);
            farthest = Math.Max(farthest, Vector3.Distance(way, eye.Forward));
        });
        Assert.True(dot.Active && gun.MagazineAmmo < 25);
        Assert.True(farthest < 0.001f, $"The dot went {farthest * 100:0.0} cm aside for each metre.");
    }
}
