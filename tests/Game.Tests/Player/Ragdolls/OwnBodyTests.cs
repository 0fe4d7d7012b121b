/*
 * Checks when a fallen body is drawn and when it is taken away, depending on who is near it. The
 * tests set up a room of simulated players, wait until client 0 holds what the test needs, and
 * start a ragdoll in that client's world through RagdollManager.Simulate. They then let the room
 * run, because the outcome shows only some time after the call. GetActive tells whether the body
 * still exists, and the renderer of its current level of detail tells whether it is drawn.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Ragdolls;

public sealed class OwnBodyTests
{
    /// <summary>
    /// Where no camera shows the death, the dead saw their own hands before their eyes until the next life, and whoever watched somebody else
    /// die sat in their head.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_sees_a_body_from_inside(bool isWatched)
    {
        // Unwatched, the body comes from client 0's own controller. Watched, it comes from client
        // 0's copy of somebody else, which has to have its BipedMap before the bones can be read.
        using var room = new PlayersInRoom(2);
        PlayerController player = room.Join(0, Team.Ct);
        if (isWatched)
        {
            PlayerController other = room.Join(1, Team.Ct);
            room.RunUntil(() => room.Copy(0, other)?.BipedMap != null);
            player = room.Copy(0, other)!;
        }

        Transform camera = room.In(0, static () => new SceneObject("Camera").Add(new MainCamera()).Transform);
        RagdollController body = room.In(0, () =>
        {
            // The camera sits exactly in the head bone before the ragdoll starts, so it begins
            // inside the body.
            camera.Position = player.BipedMap!.RequireBone(BoneId.Head).Position;
            var hit = new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit { Bone = BoneId.Spine2 }] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(player.OwnerId, player.Team, CharacterKeys.ParseId(player.Owner.Name).Skin, player.BipedMap, default), hit);
            return RagdollManager.Instance.GetActive(player.OwnerId)!;
        });
        room.Run(0.5);
        // The body still exists here and just its renderer is off. Moving the camera up by 0.8
        // must bring the picture back within 0.05 seconds, so hiding must not be final.
        Assert.False(body.LodGroup.CurrentRenderer.Enabled);
        camera.Position += new Vector3(0, 0.8f, 0);
        room.Run(0.05);
        Assert.True(body.LodGroup.CurrentRenderer.Enabled);
    }

    /// <summary>A chest, and then the inside of a hood, filled the picture in the middle of a fight.</summary>
    [Theory]
    [InlineData(0.9f, false)]
    [InlineData(2.5f, true)]
    public void Who_falls_before_the_eyes_of_a_living_player_vanishes_at_once(float metres, bool stays)
    {
        using var room = new PlayersInRoom(2);
        room.Join(0, Team.Ct);
        PlayerController other = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, other)?.BipedMap != null);
        BipedMap fallen = room.Copy(0, other)!.BipedMap!;
        room.In(0, () =>
        {
            // The camera stands the given distance from the head on the -Z side, and the hit
            // points along +Z, away from it. At 0.9 the body must be gone within 0.6 seconds, at
            // 2.5 it must remain.
            new SceneObject("Camera").Add(new MainCamera()).Transform.Position = fallen.RequireBone(BoneId.Head).Position - (Vector3.UnitZ * metres);
            var hit = new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit { Bone = BoneId.Spine2 }] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(other.OwnerId, Team.Tr, CharacterKeys.ParseId(room.Copy(0, other)!.Owner.Name).Skin, fallen, default), hit);
            return true;
        });
        room.Run(0.6);
        Assert.Equal(stays, room.In(0, () => RagdollManager.Instance.GetActive(other.OwnerId) != null));
    }

    /// <summary>Somebody stood there up to the knees in a chest.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(2.5f, true)]
    public void Nobody_stands_in_the_dead(float metres, bool stays)
    {
        using var room = new PlayersInRoom(3);
        room.Join(0, Team.Ct);
        PlayerController other = room.Join(1, Team.Tr), living = room.Join(2, Team.Tr);
        room.RunUntil(() => room.Copy(0, other)?.BipedMap != null && room.Copy(0, living) != null);
        // The two stand 6 apart while one of them falls, so the living player is clear of the body
        // until the test moves them on purpose.
        room.Place(other, new Vector3(0, 0, 8), 0);
        room.Place(living, new Vector3(0, 0, 14), 0);
        room.Run(0.5);
        Vector3 chest = default;
        room.In(0, () =>
        {
            var hit = new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit { Bone = BoneId.Spine2 }] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(other.OwnerId, Team.Tr, CharacterKeys.ParseId(room.Copy(0, other)!.Owner.Name).Skin, room.Copy(0, other)!.BipedMap!, default), hit);
            return true;
        });
        room.Run(1);
        // The chest is read from the ragdoll's own skeleton, and after a second of falling,
        // because the body no longer lies where the player stood.
        room.In(0, () => chest = RagdollManager.Instance.GetActive(other.OwnerId)!.Biped.RequireBone(BoneId.Spine2).Position);
        // Height stays 0 and just X and Z follow the chest. With 0 the living player stands in it
        // and the body must go, with 2.5 beside it and the body must stay. The run that follows
        // gives client 0's copy time to arrive.
        room.Place(living, new Vector3(chest.X, 0, chest.Z + metres), 0);
        room.Run(0.9);
        Assert.Equal(stays, room.In(0, () => RagdollManager.Instance.GetActive(other.OwnerId) != null));
    }
}
