using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Hits;

public sealed class HitReactionTests
{
    [Fact]
    public void Whoever_is_hit_sees_from_where_and_looks_on_as_before()
    {
        using var room = new PlayersInRoom(2);
        PlayerController shooter = room.Join(0, Team.Tr);
        PlayerController victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, victim) != null);
        Transform view = room.In(1, () =>
        {
            victim.SetMainCamera(new SceneObject("Eyes").Add(new Camera()));
            return victim.MainCamera!.Transform;
        });
        Transform body = victim.Transform;

        Assert.True(JoltAfterShotFrom(body.Forward).X < -0.9f, "A shot from the front throws the head back.");
        Assert.True(JoltAfterShotFrom(-body.Forward).X > 0.9f, "A shot from behind throws the head forward.");
        Assert.True(JoltAfterShotFrom(body.Right).Z > 0.9f, "A shot from the right tilts the head to the left.");
        Assert.True(JoltAfterShotFrom(-body.Right).Z < -0.9f, "A shot from the left tilts the head to the right.");

        Vector3 JoltAfterShotFrom(Vector3 side)
        {
            int before = victim.Health;
            using (room[0].Enter())
            {
                var part = new HitboxHit(default, victim.Transform.Position, 10, 10, 80, BoneId.LeftCalf, false);
                room.Copy(0, victim)!.HitController.Hit(new HitData { WeaponId = WeaponId.AKR, Direction = -side, Hits = [part] }, shooter.HitController);
            }

            room.RunUntil(() => victim.Health < before);
            Vector3 strongest = default;
            for (int frame = 0; frame < 30; frame++)
            {
                room.Play(victim, 0.01, new PlayerInput());
                Vector3 angles = VectorMath.DeltaAngles(view.LocalAngles, default);
                if (angles.Length() > strongest.Length())
                    strongest = angles;
            }

            Assert.True(strongest.Length() < 1.55f, "Whoever is hit loses sight of the enemy.");
            Assert.Equal((Vector3.Zero, Quaternion.Identity), (view.LocalPosition, view.LocalRotation));
            return strongest;
        }
    }
}
