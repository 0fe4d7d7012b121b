using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public class WeaponAnimationTests
{
    const int HandsLayer = 1;

    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.25f)]
    [InlineData(0.013f)]
    public void Each_moment_of_a_clip_comes_once(float step)
    {
        // The second time the clip begins anew, as single rounds do. Both ends and frame boundaries count, too.
        float[] moments = [0, 0.25f, 0.5f, 0.61f, 1];
        var progress = new ClipProgress();
        for (int turn = 0; turn < 2; turn++)
        {
            var heard = new List<float>();
            for (float time = turn * 0.004f; ; time = Math.Min(1, time + step))
            {
                float from = progress.Advance(time, step);
                heard.AddRange(moments.Where(m => m > from && m <= time));
                if (time >= 1)
                    break;
            }

            Assert.Equal(moments, heard);
        }
    }

    [Fact]
    public void A_clip_that_is_seen_late_or_jumps_back_a_little_repeats_nothing()
    {
        var progress = new ClipProgress();
        Assert.Equal(0.68f, progress.Advance(0.7f, 0.02f), 0.0001f);
        Assert.Equal(0.7f, progress.Advance(0.66f, 0.02f), 0.0001f);
        Assert.Equal(0.7f, progress.Advance(0.72f, 0.02f), 0.0001f);
    }

    [Theory]
    [InlineData(ViewMode.FPS)]
    [InlineData(ViewMode.TPS)]
    public void A_reload_that_is_cut_short_leaves_the_magazine_in_the_gun(ViewMode view)
    {
        using var room = new PlayersInRoom(1);
        PlayerController player = room.Join(0, view: view);
        using World.Scope scope = room[0].Enter();
        player.Weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
        WeaponController gun = player.Weaponry.CurrentWeapon!;
        SceneObject magazine = gun.Map.GetPart(WeaponPart.Magazine1)!;
        Vector3 rest = magazine.Transform.LocalPosition;

        ReloadUpTo(0.05f);
        ReloadUpTo(0.145f);
        Assert.True(magazine.Active && Vector3.Distance(rest, magazine.Transform.LocalPosition) > 0.05f, "The hand has not taken the magazine.");
        ReloadUpTo(0.24f);
        Assert.False(magazine.Active);
        MagazineController empty = Assert.Single(room[0].FindComponents<MagazineController>());
        float height = empty.Transform.Position.Y;
        ReloadUpTo(0.24f);
        Assert.True(empty.Transform.Position.Y < height, "The empty magazine doesn't fall.");

        player.Weaponry.SelectSlot(WeaponIds.KnifeSlot);
        AssertWhole();

        // One that is still in the hand doesn't fall when the hand takes something else.
        player.Weaponry.SelectSlot(WeaponIds.PrimarySlot);
        room.Play(player, 0.15, new PlayerInput());   // its owner sees the knife go down first
        ReloadUpTo(0.05f);
        ReloadUpTo(0.145f);
        Assert.Equal(2, room[0].FindComponents<MagazineController>().Count);
        player.Weaponry.SelectSlot(WeaponIds.KnifeSlot);
        room.Run(0.05);
        Assert.Same(empty, Assert.Single(room[0].FindComponents<MagazineController>()));

        player.Weaponry.SelectSlot(WeaponIds.PrimarySlot);
        ReloadUpTo(0.24f);
        player.Weaponry.RemoveWeapon(WeaponId.AKR);
        AssertWhole();

        void ReloadUpTo(float time)
        {
            int reload = Animator.Hash("Reload", "AKR");
            room.Play(player, 0.05, new PlayerInput(), () => player.BodyAnim.Animator.Play(reload, HandsLayer, time));
        }

        void AssertWhole()
        {
            Assert.True(magazine.Active);
            Assert.Equal(0, Vector3.Distance(rest, magazine.Transform.LocalPosition), 0.001f);
        }
    }

    [Fact]
    public void Players_see_their_last_weapon_go_down_before_the_next_one_comes_up()
    {
        using var room = new PlayersInRoom(1);
        PlayerController player = room.Join(0, view: ViewMode.FPS);
        using World.Scope scope = room[0].Enter();
        player.Weaponry.GiveWeapon(WeaponId.AKR, WeaponTakeMode.SetAndTake);
        room.Play(player, 2, new PlayerInput());
        ModelMesh? rifle = Seen();
        Vector3 hand = Hand(BoneId.RightHand);

        // It is gone from the player's slots, and may be in somebody else's hands.
        player.Weaponry.GiveWeapon(WeaponId.M4, WeaponTakeMode.SetAndTake);
        room.Play(player, 0.05, new PlayerInput());
        Assert.Same(rifle, Seen());
        Assert.True(player.ArmsAnimation.IsLastWeaponSeen);
        Assert.Equal(0, Vector3.Distance(hand, Hand(BoneId.RightHand)), 0.002f);
        float lowered = player.ArmsAnimation.ArmsOffset.Position.Y;
        Assert.True(lowered > 0.01f, $"The camera of the arms is only {lowered} m above them.");
        room.Play(player, 0.1, new PlayerInput());
        Assert.NotSame(rifle, Seen());
        Assert.False(player.ArmsAnimation.IsLastWeaponSeen);

        // A view that ends in the middle of it leaves each weapon its own look.
        room.Play(player, 1, new PlayerInput());
        ModelMesh? next = Seen();
        Vector3 atBarrel = Hand(BoneId.LeftHand);
        player.Weaponry.SelectSlot(WeaponIds.KnifeSlot);
        room.Play(player, 0.03, new PlayerInput());
        Assert.Same(next, Seen());
        Assert.Equal(0, Vector3.Distance(atBarrel, Hand(BoneId.LeftHand)), 0.002f);
        player.SwitchToThirdPerson();
        Assert.NotSame(next, Seen());

        ModelMesh? Seen() => player.Weaponry.CurrentWeapon!.LodGroup.BodyRenderer.Mesh;

        Vector3 Hand(BoneId bone) => Vector3.Transform(
            player.BipedMap!.RequireBone(bone).Position - player.BipedMap.RequireBone(BoneId.Spine2).Position,
            Quaternion.Inverse(player.BipedMap.RequireBone(BoneId.Spine2).Rotation));
    }
}
