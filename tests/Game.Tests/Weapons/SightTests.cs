using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public sealed class SightTests
{
    /// <summary>The sight is on its way for 0.2 s, and whoever changes their mind meanwhile means it.</summary>
    [Theory]
    [InlineData(1, AimState.Aiming)]
    [InlineData(2, AimState.NotAiming)]
    [InlineData(3, AimState.Aiming)]
    public void Quick_presses_all_count(int presses, AimState expected)
    {
        using var room = new PlayersInRoom(1);
        PlayerController player = room.Join(0, view: ViewMode.FPS);
        room.Give(player, WeaponId.M4);
        room.Play(player, 2, new PlayerInput());
        for (int i = 0; i < presses; i++)
        {
            room.Play(player, 0.01, new PlayerInput { Aim = true });
            room.Play(player, 0.04, new PlayerInput());
        }

        room.Play(player, 1, new PlayerInput());
        Assert.Equal(expected, ((GunController)player.Weaponry.CurrentWeapon!).CurrentAimState);
    }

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

    /// <summary>When the guns were held farther away, the dot hung in the air beside the sight.</summary>
    [Fact]
    public void Who_aims_looks_through_the_middle_of_the_sight()
    {
        using var test = new TestWorld();
        test.World.Drawing.Resize(1280, 720);
        WeaponStage stage = new SceneObject("Stage").Add(new WeaponStage { Shown = new WeaponMoment { Weapon = WeaponId.M4, Action = "Aim" } });
        test.Step(60);

        Camera arms = test.World.FindComponents<Camera>().Single(camera => camera.LayerMask == 1 << Layers.FirstPerson);
        Vector3 sight = arms.WorldToViewport(stage.Weapon!.Owner.FindBelow("SightLens")!.Require<MeshRenderer>().Bounds.Centre);
        Assert.InRange(sight.X, 0.49f, 0.51f);
        Assert.InRange(sight.Y, 0.48f, 0.52f);
    }
}
