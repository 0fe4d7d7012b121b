using System.Numerics;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Hits;

/// <summary>What I hit falls, and what killed me I saw coming.</summary>
public sealed class EveryShotTests
{
    static readonly LineQuality Good = new(0.03, 0.05, 0);
    static readonly LineQuality Bad = Good with { Loss = 0.05 };

    /// <summary>Who runs into somebody has their eye inside of the other's capsule.</summary>
    [Theory]
    [InlineData(0.35f)]
    [InlineData(0.55f)]
    [InlineData(0.75f)]
    public void Nobody_is_too_near_to_be_hit(float distance)
    {
        using var room = new PlayersInRoom(2);
        PlayerController shooter = room.Join(0, Team.Tr, ViewMode.FPS);
        PlayerController victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(1, shooter) != null && room.Copy(0, victim) != null);
        room.Place(shooter, new Vector3(0, 0.05f, 0), 0);
        room.Place(victim, new Vector3(0, 0.05f, distance), 180);
        room.Give(shooter, WeaponId.G22);
        room.Play(shooter, 1, new PlayerInput());
        room.LookAt(shooter, room.Copy(0, victim)!.BipedMap!.RequireBone(BoneId.Spine2).Position);
        for (int shot = 1; shot <= 2; shot++)
        {
            int before = victim.Health;
            room.Play(shooter, 0.01, new PlayerInput { Fire = true });
            room.Play(shooter, 0.5, new PlayerInput());
            Assert.True(victim.Health < before, $"Shot {shot} went through the victim at {distance} m.");
        }
    }

    /// <summary>Single shots over a bad line. Some are followed at once by another weapon.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Others_see_the_shots(bool changesWeapon)
    {
        const int Shots = 60;

        // Only one update shows a gun that is put away.
        using var room = new PlayersInRoom(2, changesWeapon ? Good : Bad);
        PlayerController shooter = room.Join(0, Team.Tr);
        room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(1, shooter) != null);
        PlayerController copy = room.Copy(1, shooter)!;
        int seen = 0;
        for (int i = 0; i < Shots; i++)
        {
            room.Give(shooter, WeaponId.AKR);
            room.Play(shooter, 0.9, new PlayerInput());
            int before = CountOf(copy);
            room.Play(shooter, 0.01, new PlayerInput { Fire = true });
            if (changesWeapon)
                room.Play(shooter, 0.01, new PlayerInput { SelectSlot = WeaponIds.KnifeSlot });
            room.Play(shooter, 0.4, new PlayerInput());
            int more = CountOf(copy) - before;
            Assert.InRange(more, 0, 1);
            seen += more;
        }

        Assert.Equal(Shots, seen);

        static int CountOf(PlayerController player) => player.Weaponry.Weapons.OfType<GunController>().SingleOrDefault()?.ShotCount ?? 0;
    }

    /// <summary>A hit is told at once, but shots are shown a little late. A shell hits with several pellets.</summary>
    [Theory]
    [InlineData(WeaponId.G22)]
    [InlineData(WeaponId.SM1014)]
    public void Nobody_is_hit_before_they_see_the_flash_and_each_shot_flashes_once(WeaponId weapon)
    {
        using var room = new PlayersInRoom(2, Good);
        PlayerController shooter = room.Join(0, Team.Tr);
        PlayerController victim = room.Join(1, Team.Ct, ViewMode.FPS);
        room.RunUntil(() => room.Copy(1, shooter) != null && room.Copy(0, victim) != null);
        room.In(1, () =>
        {
            MuzzleFlashEmitter.Instance.Initialize();
            return true;
        });
        room.Place(shooter, new Vector3(0, 0.05f, 0), 0);
        room.Place(victim, new Vector3(0, 0.05f, 12), 180);
        room.Give(shooter, weapon);
        room.Play(shooter, 2, new PlayerInput());
        PlayerController seen = room.Copy(0, victim)!;
        var copy = (GunController)room.Copy(1, shooter)!.Weaponry.CurrentWeapon!;
        HitData? hit = null;
        victim.HitController.HitReceived += received => hit = received;
        int flashes = 0, live = 0, hits = 0, health = victim.Health;
        for (int shot = 1; shot <= 3; shot++)
        {
            health = PlayerPropertiesExtensions.MostHealth;
            using (room[0].Enter())
                seen.OwnerPlayer!.SetHealth(health);
            using (room[1].Enter())
                victim.OwnerPlayer!.SetHealth(health);
            room.LookAt(shooter, seen.BipedMap!.RequireBone(BoneId.LeftCalf).Position);   // they shift their weight
            room.Play(shooter, 0.01, new PlayerInput { Fire = true }, Watch);
            room.Play(shooter, 0.6, new PlayerInput(), Watch);
            using (room[1].Enter())
                copy.ShowShotOf(hit!);   // as if a bad line had held it up
            room.Play(shooter, 0.6, new PlayerInput(), Watch);
            Assert.Equal(shot, flashes);

            void Watch()
            {
                int now = room.In(1, () => MuzzleFlashEmitter.Instance.LiveCount);
                flashes += Math.Max(0, now - live);
                live = now;
                if (victim.Health == health)
                    return;
                health = victim.Health;
                hits++;
                Assert.Equal(shot, flashes);
            }
        }

        Assert.True(hits == 3 && copy.ShotCount >= 3, $"{hits} hits and {copy.ShotCount} bullets have come.");
    }
}
