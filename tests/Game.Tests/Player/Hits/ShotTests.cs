using Quorvane.Engine;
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
