using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class CharacterFaceTests
{
    const float Frame = 1 / 60f;

    /// <summary>Metres from an open to a closed lid, and less than that for an open one.</summary>
    const float Closed = 0.02f, Open = 0.001f;

    [Fact]
    public void Soldiers_blink_wince_and_look_where_they_aim_and_the_dead_sleep()
    {
        using var test = new TestWorld();
        Model model = Assets.Load<Model>("models/characters/ct_trooper.glb");
        BipedMap living = PlayerTemplate.PlaceModel(model, "Living", 0), dead = PlayerTemplate.PlaceModel(model, "Dead", 0, isDead: true);
        CharacterFace face = living.GetRequiredComponent<CharacterFace>();
        float open = LidsOf(living);
        Assert.InRange(open - LidsOf(dead), Closed, 0.03f);

        List<float> shut = [];
        for (float time = 0; time < 10; time += Frame)
        {
            test.Step();
            shut.Add(open - LidsOf(living));
        }

        Assert.InRange(shut.Max(), Closed, 0.03f);
        Assert.InRange(shut.Count(static s => s > Open) * Frame, 0.2f, 1.2f);   // seconds of ten
        Assert.InRange(open - LidsOf(dead), Closed, 0.03f);

        face.Open();
        face.Wince();
        test.Step();
        Assert.InRange(open - LidsOf(living), Closed, 0.03f);

        Transform head = living.RequireBone(BoneId.Head), irises = living.Owner.FindBelow("Irises")!.Transform;
        face.LookAlong(head.Direction(new Vector3(1, 0, 1)));
        Assert.True(Vector3.Dot(irises.Forward, head.Right) > 0.05f, "Eyes don't turn to the right.");
        face.LookAlong(head.Direction(new Vector3(0, 1, 1)));
        Assert.True(Vector3.Dot(irises.Forward, head.Up) > 0.02f, "Eyes don't turn up.");
    }

    static float LidsOf(BipedMap soldier) => soldier.Owner.FindBelow("Eyelids")!.Transform.LocalPosition.Y;
}
