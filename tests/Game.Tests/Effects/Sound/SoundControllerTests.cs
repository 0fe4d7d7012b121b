/*
 * Plays round music into an output in memory and judges by the loudness of the rendered samples
 * whether it is heard.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects.Sound;

public class SoundControllerTests
{
    const int Velinvorn = 506;

    [Fact]
    public void Music_begins_where_it_would_be_by_now_and_makes_way_for_the_next()
    {
        using var test = new TestWorld();
        using var output = SoundOutput.OpenMemory();
        test.World.Audio.Output = output;

        SoundController.Play(Velinvorn, RoundMusicKind.BombPlantedTr, trimBy: 20);
        Assert.True(Loudness(test, output) > 500);

        SoundController.Play(Velinvorn, RoundMusicKind.BombPlantedTr, trimBy: 31);
        // The first half second is thrown away, as the earlier music may still be fading in it;
        // silence is measured in the next.
        Loudness(test, output);
        Assert.InRange(Loudness(test, output), 0, 3);

        SoundController.Play(Velinvorn, RoundMusicKind.WinCT);
        Assert.True(Loudness(test, output) > 500);
        // Kit 0 has no music, yet playing it still has to stop what runs.
        SoundController.Play(0, RoundMusicKind.WinCT);
        Loudness(test, output);
        Assert.InRange(Loudness(test, output), 0, 3);
    }

    [Theory]
    [InlineData(501)]
    [InlineData(502)]
    [InlineData(503)]
    [InlineData(504)]
    [InlineData(505)]
    [InlineData(506)]
    public void Every_kit_is_heard_at_a_planted_bomb_and_a_won_round_of_either_side(int kit)
    {
        using var test = new TestWorld();
        using var output = SoundOutput.OpenMemory();
        test.World.Audio.Output = output;
        foreach (RoundMusicKind kind in Enum.GetValues<RoundMusicKind>())
        {
            SoundController.Play(kit, kind, trimBy: 1);
            Assert.True(Loudness(test, output) > 200, $"{kind} of {kit} isn't heard.");
        }
    }

    /// <summary>Of the next half second.</summary>
    static double Loudness(TestWorld test, SoundOutput output)
    {
        // A double, because two squares of full-scale samples already overflow an int.
        double sum = 0;
        int count = 0;
        for (int frame = 0; frame < 30; frame++)
        {
            // The game steps before the output renders, so that frame's changes are in its
            // samples.
            test.Step();
            foreach (short sample in output.Render(1f / 60))
            {
                sum += (double)sample * sample;
                count++;
            }
        }

        // Root mean square: a steady level of 500 gives 500. With no samples it would be 0 / 0,
        // which is NaN, and the checks above would fail rather than pass.
        return Math.Sqrt(sum / count);
    }
}
