/*
 * Checks how animator JSON is read and what the resulting Animator does with bad or extreme input.
 * Faulty texts go straight to AnimatorAsset.Parse and the message of the exception is searched.
 * Sound ones go through TestArm.Place, which parses them and puts an arm into the world that the
 * test's TestWorld has set up, so that world must exist first. Poses come about only in Evaluate,
 * so bones are looked at after it.
 */
using Xunit;

namespace Quorvane.Engine.Tests.Animation;

public class AnimatorAssetTests
{
    /// <summary>
    /// The message has to point at the mistake itself. With one name in "by", a place such as [0,
    /// 1] has one number too many, hence "1 number".
    /// </summary>
    [Theory]
    [InlineData("\"clip\": \"jog\"", "a clip \"jog\"")]
    [InlineData("\"by\": [\"Speed\"], \"of\": [{ \"at\": [0, 1], \"clip\": \"idle\" }]", "needs \"at\" with 1 number")]
    [InlineData("\"by\": [\"Sped\"], \"of\": [{ \"at\": [0], \"clip\": \"idle\" }]", "no parameter \"Sped\"")]
    [InlineData("\"speeed\": 2", "speeed")]
    public void A_mistake_in_a_state_is_named(string state, string expected)
    {
        // With two dollar signs only doubled braces are filled in, so the single braces of the
        // JSON stand as they are.
        string json = $$"""
            { "models": ["arm"], "parameters": { "Speed": 0.0 },
              "layers": [{ "name": "Body", "start": "Idle", "states": [{ "name": "Idle", {{state}} }] }] }
            """;
        // The loader ignores the path and hands out the test arm, so no model is read from disk.
        var error = Assert.ThrowsAny<Exception>(() => AnimatorAsset.Parse("test", json, _ => TestArm.Model()));
        Assert.Contains(expected, error.Message, StringComparison.Ordinal);
    }

    /// <summary>
    /// The first three rows stand exactly on a clip's place. (0, 5) lies far beyond "walk" at (0,
    /// 1) and must still give pure "walk", not something extrapolated.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "idle")]
    [InlineData(0, 1, "walk")]
    [InlineData(1, 0, "run")]
    [InlineData(0, 5, "walk")]
    public void A_blend_shows_one_clip_alone_at_its_place(float x, float y, string clip)
    {
        using var test = new TestWorld();
        const string blend = """
            { "models": ["arm"], "parameters": { "X": 0.0, "Y": 0.0 },
              "layers": [{ "name": "Body", "start": "Move", "states": [{ "name": "Move", "by": ["X", "Y"], "of": [
                { "at": [0, 0], "clip": "idle" }, { "at": [0, 1], "clip": "walk" }, { "at": [1, 0], "clip": "run" }] }] }] }
            """;
        string single = $$"""
            { "models": ["arm"], "layers": [{ "name": "Body", "start": "Only", "states": [{ "name": "Only", "clip": "{{clip}}" }] }] }
            """;
        Animator blended = TestArm.Place("blended", blend);
        Animator alone = TestArm.Place("alone", single);
        blended.SetFloat(Animator.Hash("X"), x);
        blended.SetFloat(Animator.Hash("Y"), y);

        // The clips last 2, 1 and 0.6 seconds, so an equal length already rules out a share of
        // another clip.
        Assert.Equal(alone.CurrentState(0).Length, blended.CurrentState(0).Length, 0.001f);
        blended.Play(Animator.Hash("Move"), 0, 0.3f);
        alone.Play(Animator.Hash("Only"), 0, 0.3f);
        // Zero seconds pass, so both arms are posed at exactly the time given to Play.
        blended.Evaluate(0);
        alone.Evaluate(0);
        TestArm.AssertSameBones(alone, blended, $"({x}, {y})");
    }

    /// <summary>
    /// An unknown hash, a time that is NaN and an endless fade are refused with false. A negative
    /// but finite time is accepted.
    /// </summary>
    [Fact]
    public void What_a_peer_sends_can_not_break_an_animator()
    {
        using var test = new TestWorld();
        Animator animator = TestArm.Place("arm", """{ "models": ["arm"], "layers": [{ "name": "Body", "start": "Idle", "states": [{ "name": "Idle", "clip": "idle" }] }] }""");
        Assert.False(animator.Play(12345));
        Assert.False(animator.Play(Animator.Hash("Idle"), 0, float.NaN));
        Assert.False(animator.CrossFade(Animator.Hash("Idle"), float.PositiveInfinity));
        Assert.True(animator.Play(Animator.Hash("Idle"), 0, -3.5f));
        animator.Evaluate(0.1f);
        // Tip hangs at the end of the chain, so a NaN in the turn of a bone above it would show up
        // here.
        Assert.True(float.IsFinite(animator.Owner.FindBelow("Tip")!.Transform.Position.X));
    }
}
