using System.Numerics;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Hits;

public sealed class ShotTests
{
    [Fact]
    public void A_shot_through_the_scope_kills_and_every_client_hears_of_it_once()
    {
        using var room = new PlayersInRoom(3);
        PlayerController shooter = room.Join(0, Team.Tr, ViewMode.FPS);
        PlayerController victim = room.Join(1, Team.Ct);
        room.Join(2, Team.Tr);
        room.RunUntil(() => room.Copy(1, shooter) != null && room.Copy(0, victim) != null && room.Copy(2, victim) != null);
        var listeners = new Notes[3];
        for (int i = 0; i < 3; i++)
        {
            using World.Scope scope = room[i].Enter();
            HitManager.Instance.AddListener(new Failing());
            HitManager.Instance.AddListener(listeners[i] = new Notes());
        }

        (int life, int owner) = (victim.NetView.ViewId, victim.OwnerId);
        room.Give(shooter, WeaponId.AWM);
        room.Play(shooter, 2, new PlayerInput());
        room.Play(shooter, 0.01, new PlayerInput { Aim = true });
        room.Play(shooter, 0.5, new PlayerInput());
        room.LookAt(shooter, room.Copy(0, victim)!.BipedMap!.RequireBone(BoneId.Spine2).Position);
        room.Play(shooter, 0.01, new PlayerInput { Fire = true });
        Assert.Equal(100, victim.Health);
        room.RunUntil(() => victim.Health == 0);
        float fallen = victim.SimulationTime;
        using (room[1].Enter())
            victim.ApplyInput(new PlayerInput { Fire = true }, 0.1f);
        Assert.Equal(fallen, victim.SimulationTime);   // the dead do nothing any more
        room.RunUntil(() => room.Own(1) is { } next && next.NetView.ViewId != life);
        room.Play(shooter, 0.5, new PlayerInput());
        for (int i = 0; i < 3; i++)
            Assert.Equal(owner, room.In(i, () => RagdollManager.Instance.GetActive(owner))?.PlayerId);

        Assert.Equal(3, room.Log.TakeErrors("This listener always fails"));
        foreach (Notes notes in listeners)
        {
            HitEventArgs hit = Assert.Single(notes.Hits);
            Assert.Equal((WeaponId.AWM, shooter.OwnerId, owner, false), (hit.WeaponParameters.Id, hit.Shooter.ActorNumber, hit.Victim.ActorNumber, hit.Headshot));
            Assert.True(notes.VictimWasDead && hit.Damage >= 100);
        }

        var copy = (GunController)room.Copy(1, shooter)!.Weaponry.CurrentWeapon!;
        Assert.Equal((1, 4), (copy.ShotCount, copy.MagazineAmmo));
    }

    /// <summary>A bullet that goes through an arm into the chest hits both. It was told as a shot through a wall.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_who_stood_behind_something_was_shot_through_it(bool isBehindWall)
    {
        using var room = new PlayersInRoom(2);
        PlayerController shooter = room.Join(0, Team.Tr), victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, victim) != null && room.Copy(1, shooter) != null);
        var notes = new Notes();
        using (room[1].Enter())
            HitManager.Instance.AddListener(notes);
        using (room[0].Enter())
        {
            Vector3 place = shooter.Transform.Position;
            var arm = new HitboxHit(place, place + Vector3.UnitZ, 0, 0, 0, BoneId.LeftForearm, isBehindWall);
            room.Copy(0, victim)!.HitController.Hit(
                new HitData { WeaponId = WeaponId.AKR, Origin = place, Direction = Vector3.UnitZ, Hits = [arm, arm with { Bone = BoneId.Spine2, Penetrated = true }] },
                shooter.HitController);
        }

        room.RunUntil(() => notes.Hits.Count > 0);
        Assert.Equal(isBehindWall, notes.Hits[0].Penetrated);
    }

    /// <summary>Everybody plays the others back a tenth of a second late. More than that and the way there would be a delay that one feels.</summary>
    [Fact]
    public void A_click_fires_at_once_and_others_see_it_a_tenth_of_a_second_after_its_way()
    {
        const double way = 0.08, playback = 0.1;
        const int frameRate = 240;
        using var room = new PlayersInRoom(2, new LineQuality(way / 2, way / 2, 0), frameRate: frameRate);
        PlayerController shooter = room.Join(0, Team.Tr, ViewMode.FPS);
        room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(1, shooter) != null);
        room.Give(shooter, WeaponId.G22);
        room.Play(shooter, 2, new PlayerInput());
        var gun = (GunController)shooter.Weaponry.CurrentWeapon!;
        var copy = (GunController)room.Copy(1, shooter)!.Weaponry.CurrentWeapon!;
        for (int shot = 1; shot <= 5; shot++)
        {
            double clicked = room[0].Clock.Time;
            using (shooter.World.Enter())
                shooter.ApplyInput(new PlayerInput { Fire = true }, 1f / frameRate);
            Assert.Equal(shot, gun.ShotCount);
            double? seen = null;
            room.Play(shooter, 0.6 + (shot * 0.013), new PlayerInput(), () => seen ??= copy.ShotCount == shot ? room[1].Clock.Time : null);
            Assert.InRange(seen!.Value - clicked, way + playback - 0.02, way + playback + 0.02);
        }
    }

    sealed class Notes : HitListener
    {
        public List<HitEventArgs> Hits { get; } = [];

        public bool VictimWasDead { get; private set; }

        public void OnHitEvent(HitEventArgs hit)
        {
            Hits.Add(hit);
            VictimWasDead = hit.Victim.IsDead();
        }
    }

    sealed class Failing : HitListener
    {
        public void OnHitEvent(HitEventArgs hit) => throw new InvalidOperationException("This listener always fails.");
    }
}
