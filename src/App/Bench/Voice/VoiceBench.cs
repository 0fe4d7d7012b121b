using Quorvane.Engine;
using Quorvane.RelayServer;

namespace Quorvane.Zandrove.App.Bench.Voice;

/// <summary>How late mates hear each other, and what talking costs.</summary>
static class VoiceBench
{
    /// <summary>From the one who talks to the relay, and from there to the mate, together.</summary>
    const double LineSeconds = 0.08;

    /// <summary>Once a second, a short tone. Its beginning shows how late it is heard.</summary>
    const double ToneStart = 0.5;
    const double ToneSeconds = 0.15;

    /// <summary>A lost piece may cut a tone in two. Only after so long a silence the next one begins.</summary>
    const double LongestGap = 0.5;

    /// <summary>Far above the rounding of samples, and reached within a few of them.</summary>
    const int Audible = 1000;

    /// <summary>20 ms more or less, and 3 % are lost.</summary>
    static readonly LineQuality Usual = new(0.03, 0.05, 0.015);

    public static Task Measure(FigureReport report)
    {
        MeasureDelay(report, Usual with { Loss = 0 }, "without loss");
        MeasureDelay(report, Usual, "with 3 % loss");
        MeasureBytes(report);
        MeasureCost(report);
        report.NoteLoadOfMachine();
        return Task.CompletedTask;
    }

    static void MeasureDelay(FigureReport report, LineQuality line, string name)
    {
        const int utterances = 40;
        const int tones = 5;
        using var room = new VoiceRoom(2, line, MakeTones());
        var delays = new List<double>();
        for (int i = 0; i < utterances; i++)
        {
            double time = 0;
            double lastHeard = -1;
            room.Talk(1, isOn: true);
            room.Run(tones, hearFirst: Hear);
            room.Talk(1, isOn: false);
            room.Run(1 + (i * VoiceRoom.FrameTime), hearFirst: Hear);   // so that the next one begins at another moment of the stream

            void Hear(short[] samples)
            {
                for (int sample = 0; sample < samples.Length; sample += 2, time += 1.0 / SoundOutput.SampleRate)
                {
                    if (Math.Abs((int)samples[sample]) < Audible)
                        continue;
                    if (time - lastHeard > LongestGap)
                        delays.Add(((time - ToneStart) % 1) - LineSeconds);
                    lastHeard = time;
                }
            }
        }

        double[] sorted = [.. delays.Order()];
        report.AtLeast($"tones heard of {utterances * tones}, {name}", sorted.Length, "", utterances * tones * (1 - (2 * line.Loss)));
        report.AtMost($"from mouth to ear beyond the line, {name}", sorted[sorted.Length / 2], "s", 0.4);
        report.AtMost("  99 of 100 tones take less than", sorted[sorted.Length * 99 / 100], "s", 0.4);
    }

    static void MeasureBytes(FigureReport report)
    {
        const double seconds = 30;
        const int headerBytes = 28;   // of IPv4 and UDP; each message has a datagram for itself
        using var room = new VoiceRoom(2, Usual, MakeTones());
        room.Talk(1, isOn: true);
        room.Run(1);
        var (silent, talking) = (room.LineOf(0), room.LineOf(1));
        var (silentBytes, talkingBytes, messages) = (silent.SentBytes, talking.SentBytes, talking.SentMessages);
        room.Run(seconds);
        double sent = talking.SentBytes - talkingBytes;
        report.AtMost("sent by who speaks", sent / seconds / 1000, "kB/s", 17);
        report.Note("  with the headers of its datagrams", (sent + ((talking.SentMessages - messages) * headerBytes)) / seconds / 1000, "kB/s");
        report.AtMost("sent by who doesn't", (silent.SentBytes - silentBytes) / seconds / 1000, "kB/s", 1);
    }

    static void MeasureCost(FigureReport report)
    {
        const int voices = 4;
        const double warmUp = 10;
        const double measured = 60;
        using var room = new VoiceRoom(voices + 1, Usual, MakeTones());
        for (int player = 1; player <= voices; player++)
            room.Talk(player, isOn: true);
        room.Run(warmUp);
        if (room.VoicesHeard != voices)
            throw new InvalidOperationException($"{room.VoicesHeard} voices are heard instead of {voices}.");

        TimeSpan time = default;
        var allocated = new List<long>(10_000);
        room.Run(measured, world =>
        {
            TimeSpan start = Environment.CpuUsage.TotalTime;
            long before = GC.GetAllocatedBytesForCurrentThread();
            world.Step(VoiceRoom.FrameTime);
            allocated.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            time += Environment.CpuUsage.TotalTime - start;
        });
        report.AtMost("a frame that hears four voices at once", time.TotalMilliseconds / allocated.Count, "ms", 0.1);
        report.AtMost("allocated for it", allocated.Average(), "bytes", 0);
    }

    static SoundClip MakeTones()
    {
        var samples = new short[VoiceSpeaker.SampleRate];
        for (int i = 0; i < (int)(ToneSeconds * samples.Length); i++)
            samples[(int)(ToneStart * samples.Length) + i] = (short)(12000 * Math.Cos(i * Math.Tau * 400 / samples.Length));
        return new SoundClip(samples, 1, VoiceSpeaker.SampleRate);
    }
}
