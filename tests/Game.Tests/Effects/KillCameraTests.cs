using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class KillCameraTests
{
    /// <summary>Whatever becomes of the killer, the view ends, and with it the wait for the next life.</summary>
    [Theory]
    [InlineData(8f, 0f, 9f)]     // never gone
    [InlineData(8f, 0f, 1f)]     // during the look at the body
    [InlineData(8f, 0f, 2f)]     // in flight
    [InlineData(0f, 4f, 9f)]     // right above
    [InlineData(0f, 0f, 9f)]     // in the same place
    public void A_death_always_ends(float ahead, float above, float goneAfter)
    {
        using var test = new TestWorld();
        test.World.Drawing.Resize(160, 90);
        Transform hip = new SceneObject("Hip").Transform, killer = new SceneObject("Killer").Transform;
        killer.Position = new Vector3(0, above, ahead);
        SceneObject eyes = new SceneObject("Eyes").With(new Camera { Grading = new ColorGrading() });
        var die = eyes.Add(new PlayerDieEffect());
        var focus = eyes.Add(new PlayerFocusEffect());
        RawImage picture = new SceneObject("Screen").With(new Canvas()).AddElement("Picture", Rectangle.Fill()).Add(new RawImage());

        Routine routine = die.StartRoutine(Steps());
        float time = 0;
        for (; !routine.IsDone && time < 5; time += 1f / 60)
        {
            test.World.Step(1f / 60);
            Assert.True(float.IsFinite(eyes.Transform.Position.Length() + eyes.Transform.Rotation.Length()), $"The camera is nowhere after {time} s.");
            if (time > goneAfter && killer.Exists())
                test.World.Destroy(killer.Owner);
        }

        Assert.Null(routine.Failure);
        Assert.InRange(time, 1.8f, 3.5f);
        Assert.Equal(160, picture.Texture!.Width);
        Assert.Null(eyes.Require<Camera>().Grading!.Lookup);

        IEnumerator<Wait> Steps()
        {
            yield return Wait.For(die.Run(hip, killer));
            yield return Wait.For(focus.Run(killer, picture));
        }
    }

    [Fact]
    public void The_camera_stays_before_players_who_stand_behind_the_fallen()
    {
        const float place = 2, radius = 0.4f;
        using var test = new TestWorld();
        Transform hip = new SceneObject("Hip").Transform, killer = new SceneObject("Killer").Transform;
        killer.Position = new Vector3(0, 0, 8);
        var mate = new SceneObject("Mate") { Layer = Layers.PlayerBody };
        mate.Transform.Position = new Vector3(0, 1, -place);
        mate.Add(new CapsuleCollider { Radius = radius, Height = 2, IsTrigger = true });
        var die = new SceneObject("Eyes").With(new Camera()).Add(new PlayerDieEffect());

        Routine routine = die.StartRoutine(die.Run(hip, killer));
        float farthest = 0;
        while (!routine.IsDone)
        {
            test.World.Step(1f / 60);
            farthest = Math.Max(farthest, -die.Transform.Position.Z);
        }

        Assert.InRange(farthest, 1, place - radius);
    }
}
