using System.Numerics;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player;

public sealed class PoseTests
{
    [Fact]
    public void Feet_on_the_ground_stay_where_they_are()
    {
        foreach (bool crouch in new[] { false, true })
        {
            for (int angle = 0; angle < 360; angle += 45)
            {
                var (x, y) = MathF.SinCos(float.DegreesToRadians(angle));
                float slide = MeasureSlide(new PlayerInput { MoveX = x, MoveY = y, Crouch = crouch });
                Assert.True(slide < 0.1f, $"At {angle} degrees, crouched: {crouch}, a standing foot slides with {slide:P0} of the player's speed.");
            }
        }
    }

    /// <summary>How fast the lower foot moves while it lies flat, as a part of the player's speed. That is a fifth of a run.</summary>
    static float MeasureSlide(PlayerInput input)
    {
        using var player = new MovingPlayer();
        player.Hold(1, input);
        BipedMap body = player.Controller.BipedMap!;
        var slides = new List<float>();
        BoneId lastLower = BoneId.Head;
        Vector3 last = default;
        for (int i = 0; i < 120; i++)
        {
            player.Step(input);
            Vector3 left = body.RequireBone(BoneId.LeftFoot).Position;
            Vector3 right = body.RequireBone(BoneId.RightFoot).Position;
            BoneId lower = left.Y < right.Y ? BoneId.LeftFoot : BoneId.RightFoot;
            Vector3 foot = lower == BoneId.LeftFoot ? left : right;
            if (lower == lastLower)
                slides.Add(new Vector2(foot.X - last.X, foot.Z - last.Z).Length() * 60 / player.Movement.Data.HorizontalSpeed);
            (lastLower, last) = (lower, foot);
        }

        slides.Sort();
        return slides[slides.Count / 5];
    }

    [Theory]
    [InlineData(ViewMode.TPS)]
    [InlineData(ViewMode.FPS)]
    public void Each_foot_is_heard_when_it_comes_down(ViewMode view)
    {
        var ears = new Ears();
        using var player = new MovingPlayer(listener: ears);
        if (view == ViewMode.FPS)
            player.Controller.SwitchToFirstPerson();
        var run = new PlayerInput { MoveY = 1 };
        player.Hold(1, run);
        ears.Steps.Clear();
        for (int frame = 0; frame < 180; frame++)
        {
            int before = ears.Steps.Count;
            player.Step(run);
            if (ears.Steps.Count == before || view == ViewMode.FPS)
                continue;
            float comesDownAt = ears.Steps[^1] == 'A' ? 0 : 0.5f;
            Assert.Equal(comesDownAt, player.Controller.BodyAnim.GetGaitPhase(), 0.06f);
        }

        // Three seconds of running are five double steps.
        Assert.Contains(string.Concat(ears.Steps), new[] { "ABABABABAB", "BABABABABA" });
    }

    sealed class Ears : Quorvane.Engine.Component, FootstepListener
    {
        public List<char> Steps { get; } = [];

        public void OnFootstepA() => Steps.Add('A');

        public void OnFootstepB() => Steps.Add('B');
    }
}
