using System.Numerics;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Hits;

public sealed class AimedShotTests
{
    /// <summary>
    /// The head of somebody who runs to and fro, with 80 ms between the clients: a bullet without spread flies to where the last
    /// picture showed it, also when the shooter runs.
    /// </summary>
    [Theory]
    [InlineData(60)]
    [InlineData(30)]
    public void Who_aims_at_a_head_hits_a_head(int frameRate)
    {
        using var room = new PlayersInRoom(2, new LineQuality(0.03, 0.05, 0.015), frameRate: frameRate);
        PlayerController shooter = room.Join(0, Team.Tr, ViewMode.FPS);
        PlayerController target = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(1, shooter) != null && room.Copy(0, target) != null);
        room.Place(shooter, new Vector3(0, 0.05f, 0), 0);
        room.Place(target, new Vector3(-3, 0.05f, 12), 180);
        Marksman marksman;
        using (room[0].Enter())
            marksman = new SceneObject("Marksman").Add(new Marksman { Shooter = shooter, Target = room.Copy(0, target)! });
        for (int i = 0; i < 5; i++)
            room.Play(target, 1, new PlayerInput { MoveX = i % 2 == 0 ? -1 : 1 });
        int heads = marksman.Hits.Count(bone => bone == BoneId.Head);
        Assert.True(heads >= marksman.Hits.Count * 0.95, $"{heads} of {marksman.Hits.Count} bullets hit the head.");
    }

    /// <summary>Shoots in each frame, when the game does: after the others were played back.</summary>
    sealed class Marksman : Component
    {
        readonly HitParameters bullet = new(10, 50, 10, new Damage { HeadDamage = 1, ChestAndArmsDamage = 1, StomachDamage = 1, LegsDamage = 1 });
        Vector3? seen;

        public required PlayerController Shooter { get; init; }

        public required PlayerController Target { get; init; }

        public List<BoneId?> Hits { get; } = [];

        public override void Update(float seconds)
        {
            Shooter.ApplyInput(new PlayerInput { MoveX = MathF.Sin(3 * Shooter.SimulationTime) }, seconds);
            if (seen is not { } way)
                return;
            HitCastResult met = new HitCaster(World.Physics).CastHit(Shooter.Aim.ShotOrigin, way, bullet, Shooter.HitController);
            Hits.Add(met.BodyHits.Count == 0 ? null : met.BodyHits[0].Hit.Bone);
        }

        /// <summary>What the picture of this frame shows.</summary>
        public override void LateUpdate(float seconds) =>
            seen = Target.BipedMap!.RequireBone(BoneId.Head).Point(new Vector3(0, 0.15f, 0)) - Shooter.Aim.AimPivot.Position;
    }
}
