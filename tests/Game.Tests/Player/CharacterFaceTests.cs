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

        face.PoseForPicture();
        face.Wince();
        test.Step();
        Assert.InRange(open - LidsOf(living), Closed, 0.03f);

        Transform head = living.RequireBone(BoneId.Head), irises = living.Owner.FindBelow("Irises")!.Transform;
        face.LookAlong(head.Direction(new Vector3(1, 0, 1)));
        Assert.True(Vector3.Dot(irises.Forward, head.Right) > 0.05f, "Eyes don't turn to the right.");
        face.LookAlong(head.Direction(new Vector3(0, 1, 1)));
        Assert.True(Vector3.Dot(irises.Forward, head.Up) > 0.02f, "Eyes don't turn up.");
    }

    /// <summary>They all blinked in the first picture, and then went on in time.</summary>
    [Fact]
    public void Soldiers_who_are_made_together_blink_one_by_one()
    {
        using var test = new TestWorld();
        Model model = Assets.Load<Model>("models/characters/ct_trooper.glb");
        BipedMap[] soldiers = [.. Enumerable.Range(0, 5).Select(i => PlayerTemplate.PlaceModel(model, $"Soldier {i}", 0))];
        for (int i = 0; i < soldiers.Length; i++)
            soldiers[i].Transform.Position = new Vector3(i * 1.1f, 0, 0);
        float open = LidsOf(soldiers[0]);
        var first = new float[soldiers.Length];
        for (float time = 0; time < 6; time += Frame)
        {
            test.Step();
            for (int i = 0; i < soldiers.Length; i++)
                first[i] = first[i] == 0 && open - LidsOf(soldiers[i]) > Open ? time : first[i];
        }

        Array.Sort(first);
        Assert.InRange(first[0], 0.5f, 5);
        Assert.All(first.Zip(first.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 0.1f, $"Two blink at {pair.First:0.00} and {pair.Second:0.00} s."));
    }

    [Fact]
    public void Faces_frown_over_a_gun_show_pain_and_are_glad_of_a_victory()
    {
        const float seen = 0.004f;   // metres
        using var test = new TestWorld();
        BipedMap soldier = PlayerTemplate.PlaceModel(Assets.Load<Model>("models/characters/ct_trooper.glb"), "Soldier", 0);
        CharacterFace face = soldier.GetRequiredComponent<CharacterFace>();
        var (brows, mouth) = Mood();
        face.IsTense = true;
        Wait(0.3f);
        Assert.True(Mood().Brows < brows - seen, "Brows don't come down.");
        face.Grin();
        Wait(0.3f);
        Assert.True(Mood().Mouth > mouth + seen, "Nobody sees the joy.");
        face.Wince();
        Wait(0.3f);
        Assert.True(Mood().Mouth < mouth - seen, "Pain is not stronger than joy.");
        face.IsTense = false;
        Wait(3);
        Assert.Equal((brows, mouth), Mood());

        (float Brows, float Mouth) Mood() => (soldier.Owner.FindBelow("Brows")!.Transform.LocalPosition.Y, soldier.Owner.FindBelow("Mouth")!.Transform.LocalPosition.Y);

        void Wait(float seconds)
        {
            for (float time = 0; time < seconds; time += Frame)
                test.Step();
        }
    }

    static float LidsOf(BipedMap soldier) => soldier.Owner.FindBelow("Eyelids")!.Transform.LocalPosition.Y;
}
