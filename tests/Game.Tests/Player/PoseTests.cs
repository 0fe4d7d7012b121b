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
}
