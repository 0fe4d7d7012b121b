using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public class ShotSoundTests
{
    [Fact]
    public void A_burst_does_not_stumble_over_frames()
    {
        using var test = new TestWorld();
        using var output = SoundOutput.OpenMemory();
        test.World.Audio.Output = output;
        var gun = new ShotSoundRing(test.World.Audio, "weapons/P90/shot");
        var random = new Random(5);
        var heard = new List<short>();
        const double Interval = 60.0 / 820;
        double due = 1;
        while (test.World.Clock.Time < 2.5)
        {
            float frame = 0.008f + 0.012f * random.NextSingle();
            test.World.MainThread.Post(() =>
            {
                if (test.World.Clock.Time < due)
                    return;
                gun.StartNext(null, 0, (float)(test.World.Clock.Time - due));
                due += Interval;
            });
            test.Step(1, frame);
            heard.AddRange(output.Render(frame));
        }

        List<double> starts = StartsOf(heard);
        Assert.InRange(starts.Count, 18, 21);
        for (int i = 5; i < starts.Count; i++)   // by then the burst has met its latest frame, or nearly
            Assert.InRange(starts[i] - starts[i - 1], Interval - 0.003, Interval + 0.003);
    }

    /// <summary>Seconds at which something begins that is as loud as a shot.</summary>
    static List<double> StartsOf(List<short> samples)
    {
        var starts = new List<double>();
        for (int i = 0; i < samples.Count; i += 2)
        {
            double time = i / 2.0 / SoundOutput.SampleRate;
            if (Math.Abs((int)samples[i]) > 9000 && (starts.Count == 0 || time - starts[^1] > 0.04))
                starts.Add(time);
        }

        return starts;
    }
}
