using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

/// <summary>What is heard of weapons that change hands and get new rounds.</summary>
public sealed class HandlingSoundTests : IDisposable
{
    const int Own = 0, Other = 1;

    /// <summary>Of 32,767.</summary>
    const int Audible = 300;

    readonly PlayersInRoom room = new(2);
    readonly SoundOutput[] outputs = new SoundOutput[2];
    readonly List<int>[] heard = [[], []];

    public HandlingSoundTests()
    {
        for (int i = 0; i < outputs.Length; i++)
        {
            using World.Scope scope = room[i].Enter();
            room[i].Audio.Output = outputs[i] = SoundOutput.OpenMemory();
            room[i].Background.IsOnTheSpot = true;
        }
    }

    public void Dispose() => room.Dispose();

    /// <summary>The last one ends the reload, and its sound must come before that. Others hear it without seeing who reloads.</summary>
    [Fact]
    public void Each_shell_is_heard_also_by_who_looks_away()
    {
        PlayerController player = room.Join(Own, view: ViewMode.FPS);
        room.Join(Other);
        room.Give(player, WeaponId.SM1014);
        Listen(player, 1.5, default);
        room.In(Other, () =>
        {
            PlayerController copy = room.Copy(Other, player)!;
            copy.Occlusion.ForceVisibility(false);
            room[Other].Audio.Listener = copy.Transform;
            return copy;
        });
        room.In(Own, () => ((GunController)player.Weaponry.CurrentWeapon!).MagazineAmmo -= 3);
        heard[Own].Clear();
        heard[Other].Clear();
        Listen(player, 0.02, new PlayerInput { Reload = true });
        Listen(player, 3, default);
        Assert.Equal((3 + 1, 3 + 1), (CountSounds(Own), CountSounds(Other)));   // at last the bolt
    }

    /// <summary>It clicked when the button was pressed, long before anything was to be seen through it.</summary>
    [Fact]
    public void A_sight_clicks_when_it_is_before_the_eye()
    {
        PlayerController player = room.Join(Own, view: ViewMode.FPS);
        room.Give(player, WeaponId.M4);
        Listen(player, 2, default);
        heard[Own].Clear();
        Listen(player, 0.01, new PlayerInput { Aim = true });
        var gun = (GunController)player.Weaponry.CurrentWeapon!;
        int framesWithLens = 1;
        while (gun.Map.GetPart(WeaponPart.SightLens)!.Active)
        {
            Listen(player, 0.01, default);
            framesWithLens++;
        }

        Listen(player, 0.3, default);
        Assert.InRange(heard[Own].FindIndex(static loudest => loudest > Audible), framesWithLens - 1, framesWithLens + 1);
    }

    /// <summary>Whoever took the gun in hand again later seemed to leave a scope.</summary>
    [Fact]
    public void A_scope_is_left_when_its_gun_is_put_away()
    {
        PlayerController player = room.Join(Own, view: ViewMode.FPS);
        room.In(Own, () =>
        {
            player.Weaponry.GiveWeapon(WeaponId.Bomb, WeaponTakeMode.OnlySet);   // taken in hand without a sound
            return player;
        });
        room.Give(player, WeaponId.AWM);
        Listen(player, 2, default);
        Listen(player, 0.01, new PlayerInput { Aim = true });
        Listen(player, 1, default);
        Assert.True(((GunController)player.Weaponry.CurrentWeapon!).IsScoped);
        heard[Own].Clear();
        Listen(player, 0.01, new PlayerInput { SelectSlot = WeaponIds.BombSlot });
        Listen(player, 1, default);
        Assert.Equal(1, CountSounds(Own));
    }

    [Fact]
    public void The_dead_take_no_other_weapon_in_hand()
    {
        PlayerController player = room.Join(Own, view: ViewMode.FPS, hasDrops: true);
        room.Give(player, WeaponId.AKR);
        Listen(player, 1.5, default);
        Assert.Equal(1, CountSounds(Own));
        heard[Own].Clear();
        room.In(Own, () =>
        {
            player.Die(default);
            return player;
        });
        for (int i = 0; i < 12; i++)   // later the weapon falls on the ground
        {
            room.Run(1 / 60.0);
            Hear();
        }

        Assert.Equal(0, CountSounds(Own));
    }

    /// <summary>An explosion hits no point of the body: its victims cried in the middle of the level.</summary>
    [Fact]
    public void Who_is_hit_at_no_point_is_heard_where_they_stand()
    {
        PlayerController victim = room.Join(Own, Team.Ct);
        PlayerController witness = room.Join(Other, Team.Tr);
        room.Place(victim, new Vector3(100, 0, 0), 0);
        SceneObject ears = room.In(Other, () => new SceneObject("Ears"));
        ears.Transform.Position = new Vector3(100, 1.6f, 3);
        room[Other].Audio.Listener = ears.Transform;
        Listen(victim, 1, default);
        heard[Other].Clear();
        room.In(Other, () =>
        {
            var hit = new HitboxHit { Bone = BoneId.Spine2, Damage = 20 };
            room.Copy(Other, victim)!.HitController.Hit(new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [hit] }, witness.HitController);
            return victim;
        });
        for (int i = 0; i < 60; i++)
        {
            room.Run(1 / 60.0);
            Hear();
        }

        Assert.InRange(heard[Other].Max(), 3000, short.MaxValue);
    }

    void Listen(PlayerController player, double seconds, PlayerInput input) => room.Play(player, seconds, input, Hear);

    void Hear()
    {
        for (int i = 0; i < outputs.Length; i++)
            heard[i].Add(outputs[i].Render(1 / 60f).Max(static sample => Math.Abs((int)sample)));
    }

    /// <summary>Those that follow a silence of a fifth of a second.</summary>
    int CountSounds(int listener)
    {
        return heard[listener].Where((loudest, frame) => loudest > Audible && heard[listener].Take(frame).TakeLast(12).All(static before => before <= Audible)).Count();
    }
}
