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
            camera.Position = player.BipedMap!.RequireBone(BoneId.Head).Position;
            var hit = new HitData { Direction = Vector3.UnitZ, WeaponId = WeaponId.AKR, Hits = [new HitboxHit { Bone = BoneId.Spine2 }] };
            RagdollManager.Instance.Simulate(new RagdollSpawnInfo(player.OwnerId, player.Team, CharacterKeys.ParseId(player.Owner.Name).Skin, player.BipedMap, default), hit);
            return RagdollManager.Instance.GetActive(player.OwnerId)!;
        });
        room.Run(0.5);
        Assert.False(body.LodGroup.CurrentRenderer.Enabled);
        camera.Position += new Vector3(0, 0.8f, 0);
        room.Run(0.05);
        Assert.True(body.LodGroup.CurrentRenderer.Enabled);
    }
}
