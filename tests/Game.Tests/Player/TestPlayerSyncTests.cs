/*
 * Drives one player by input and lets TestPlayerSync carry its movement to a replica that gets no
 * input of its own. The replica needs its models through SetUp and its team through Initialize
 * before the sync object is added.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class TestPlayerSyncTests
{
    [Fact]
    public void A_replica_follows_through_the_stream_alone()
    {
        using var source = new MovingPlayer();
        PlayerController replica = PlayerTemplate.Build();
        replica.SetUp(
            PlayerTemplate.PlaceModel(Assets.Load<Model>("models/characters/tr_nomad.glb"), "Character", Layers.Default),
            PlayerTemplate.PlaceModel(Assets.Load<Model>("models/arms/tr.glb"), "Arms", Layers.FirstPerson));
        replica.Initialize(Team.Tr);
        new SceneObject("Sync").Add(new TestPlayerSync { Source = source.Controller, Replicas = [replica.Require<CharacterPlayer>()] });

        source.Hold(1, new PlayerInput { MoveX = 1 });
        // While the source runs, the replica has to trail it: less than 0.2 behind would be no
        // delay, more than 1.5 would be losing it. Half a second at rest must then close the gap.
        Assert.InRange(source.Position.X - replica.Transform.Position.X, 0.2f, 1.5f);
        source.Hold(0.5f, default);
        Assert.True(Vector3.Distance(source.Position, replica.Transform.Position) < 0.01f, $"{replica.Transform.Position} is not {source.Position}.");
    }
}
