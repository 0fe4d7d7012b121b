/*
 * Plays made-up clips through a world's audio into an output held in memory, and judges the
 * samples that come out instead of listening. Most tests go through SoundTest, which ties a world,
 * a listener and that output together: Make builds a sound, Render steps the world and then
 * fetches as much sound as the step was long, and Listen turns that into one loudness for each
 * ear. Samples come in pairs, left before right, at 48000 pairs a second. Tests of a missing, late
 * or slow device or clip set up a TestWorld themselves.
 */
using System.Numerics;
using Xunit;

namespace Quorvane.Engine.Tests.Sound;

public class AudioTests
{
    /// <summary>
    /// Far is the limit that the distance test crosses by putting its sound at 41.
    /// </summary>
    static readonly SoundEventData Beep = new() { Clips = ["beep"], Near = 2, Far = 40 };

    /// <summary>
    /// At yaw 0 the listener looks along +Z with +X to the right. At yaw 90 it looks along +X, so
    /// what lies at +Z is then on its left.
    /// </summary>
    [Theory]
    [InlineData(5, 0, 0, 0, 1)]
    [InlineData(-5, 0, 0, 0, -1)]
    [InlineData(0, 0, 5, 90, -1)]
    [InlineData(0, 0, -5, 90, 1)]
    [InlineData(0, 0, 5, 0, 0)]
    public void A_sound_is_heard_where_it_is(float x, float y, float z, float yaw, int side)
    {
        using var test = new SoundTest();
        test.Ears.Rotation = Rotations.FromAngles(0, yaw);
        SoundInstance beep = test.Make(Beep);
        beep.Position = new Vector3(x, y, z);
        beep.Start();
        var (left, right) = test.Listen(0.2f);
        // Silence has to be ruled out first, because two ears that hear nothing would pass for a
        // sound straight ahead.
        Assert.True(left + right > 500, $"Nothing to hear: {left:0}, {right:0}.");
        // A difference below 5 % of the sum counts as the middle, 0. Otherwise the sign tells the
        // louder ear: 1 is right, -1 is left.
        Assert.Equal(side, Math.Abs(left - right) < 0.05 * (left + right) ? 0 : Math.Sign(right - left));
    }

    /// <summary>Ten players who run take thirty steps a second: nearly every frame has one.</summary>
    [Fact]
    public void A_sound_that_was_heard_before_costs_no_memory()
    {
        using var test = new SoundTest();
        SoundInstance step = test.Make(Beep);
        // The first starts may load the clip and fill caches. Only the hundred after them are
        // measured.
        step.Start();
        test.Listen(0.1f);
        step.Start();
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (int i = 0; i < 100; i++)
                step.Start();
        }));
    }

    [Fact]
    public void Behind_is_found_by_turning_round()
    {
        using var test = new SoundTest();
        SoundInstance beep = test.Make(Beep);
        // Behind and a little to the left. After half a turn the same place is in front and to the
        // right, so the louder ear changes. Both measurements together take 0.3 s of a clip that
        // lasts 0.5 s.
        beep.Position = new Vector3(-1, 0, -5);
        beep.Start();
        var (left, right) = test.Listen(0.1f);
        Assert.True(left > right);
        test.Ears.Rotation = Rotations.FromAngles(0, 180);
        (left, right) = test.Listen(0.1f);
        Assert.True(right > left);
    }

    [Theory]
    [InlineData("beep", 2.5, 3.5)]
    [InlineData("whistle", 12, 20)]
    public void A_wall_takes_little_from_lows_and_much_from_highs_until_one_looks_round_its_corner(string clip, double least, double most)
    {
        using var test = new SoundTest();
        // Bit 14 stands for layer 14, on which the wall is put below.
        test.World.Audio.WallLayers = 1 << 14;
        SoundInstance sound = test.Make(Beep with { Clips = [clip], Loops = true });
        sound.StartAt(new Vector3(0, 0, 5));
        double free = test.Listen(0.2f).Left;

        SceneObject wall = new SceneObject("wall") { Layer = 14 }.With(new BoxCollider { Size = new Vector3(4, 8, 0.2f) });
        wall.Transform.Position = new Vector3(0, 0, 2);
        // This result is thrown away: it gives the muffling time to settle before the next one is
        // compared.
        test.Listen(0.2f);
        // Twenty times the logarithm of a ratio of loudness is decibels: a quarter of the loudness
        // is 12 dB, a tenth is 20 dB.
        Assert.InRange(20 * Math.Log10(free / test.Listen(0.2f).Left), least, most);

        // From here the straight line to the sound passes z = 2 at x = 3, and the wall ends at x =
        // 2. The way grows from 5 m to 7.07 m, which is 3 dB if loudness falls with distance.
        // Looking at the sound keeps it in the middle, so that the left ear alone can be compared.
        test.Ears.Position = new Vector3(5, 0, 0);
        test.Ears.LookAt(new Vector3(0, 0, 5));
        test.Listen(0.2f);
        double round = test.Listen(0.2f).Left;
        Assert.InRange(20 * Math.Log10(free / round), 2, 4);   // only the longer way
    }

    [Fact]
    public void Parameters_volumes_and_distance_change_what_sounds_already_and_stop_is_at_once()
    {
        using var test = new SoundTest();
        SoundInstance hum = test.Make(Beep with
        {
            Loops = true,
            VolumeBy = new() { ["power"] = Curve.Line(new Vector2(0, 0.1f), new Vector2(10, 1)) },
        });
        // Power has not been set yet and must act as 0, where the curve gives 0.1. At 10 it gives
        // 1, hence the ratio of about ten.
        hum.Start();
        double low = test.Listen(0.2f).Left;
        hum.Set("power", 10);
        double high = test.Listen(0.2f).Left;
        Assert.InRange(high / low, 9, 11);

        test.World.Audio.MasterVolume = 0.5f;
        Assert.InRange(test.Listen(0.2f).Left / high, 0.45, 0.55);
        hum.Position = new Vector3(0, 0, 41);
        Assert.InRange(test.Listen(0.2f).Left, 0, 1);

        // Without a position distance no longer matters and the hum is audible again. Otherwise
        // the silence after Stop would prove nothing.
        hum.Position = null;
        test.Listen(0.1f);
        hum.Stop();
        test.Listen(0.01f);
        Assert.InRange(test.Listen(0.1f).Left, 0, 1);   // the mixer's dither alone
        Assert.False(hum.IsPlaying);
    }

    [Fact]
    public void What_is_ended_fades_out_with_its_ending_and_comes_back_if_it_is_started_meanwhile()
    {
        using var test = new SoundTest();
        SoundInstance radio = test.Make(Beep with { Loops = true, FadeIn = 0.4f, FadeOut = 0.8f, Ending = ["click"] });
        // Ending what never started must neither play nor load the ending: Loaded still holds the
        // beep alone further down.
        radio.End();
        Assert.False(radio.IsPlaying);

        radio.Start();
        // Listen skips 0.05 s and measures the next 0.05 s, which is early in a fade of 0.4 s.
        double rising = test.Listen(0.05f).Left;
        test.World.Step(1);
        double full = test.Listen(0.05f).Left;
        Assert.InRange(rising / full, 0.05, 0.5);
        Assert.Equal(["beep"], test.Loaded);

        radio.End();
        Assert.Equal(["beep", "click"], test.Loaded);
        // Half a second of a fade that takes 0.8 s, so the radio is still playing and ending at
        // once.
        for (int i = 0; i < 5; i++)
            test.World.Step(0.1f);
        Assert.True(radio is { IsPlaying: true, IsEnding: true });
        radio.Start();
        for (int i = 0; i < 5; i++)
            test.World.Step(0.1f);
        // The ending is the same tone as the beep and may still sound along with it, which can
        // double the loudness.
        Assert.InRange(test.Listen(0.05f).Left / full, 0.9, 2.1);

        radio.End();
        // Two seconds outlast both the fade and the half second of the ending.
        for (int i = 0; i < 20; i++)
            test.Render(0.1f);
        Assert.False(radio.IsPlaying || radio.IsEnding);
    }

    [Fact]
    public void A_rhythm_stays_even_when_frames_do_not()
    {
        using var test = new SoundTest();
        SoundInstance[] shots = [test.Make(Beep with { Clips = ["tick"] }), test.Make(Beep with { Clips = ["tick"] })];
        const float Interval = 0.075f, LongestFrame = 0.03f;
        var heard = new List<short>();
        var random = new Random(3);
        for (int shot = -10; shot < 20;)   // the first ones only pass the time in which the clocks are compared
        {
            // Runs within the step that Render takes. A shot is noticed up to one frame after it
            // was due, and StartIn makes up for that: noticed 0.01 s late, it waits 0.02 s more.
            // Every shot thus sounds 0.03 s after its due time, whatever the frames were like.
            // That needs frames no longer than LongestFrame, or the wait would be negative.
            test.World.MainThread.Post(() =>
            {
                float late = (float)(test.World.Clock.RealSeconds - (shot + 10) * Interval);
                // The old value of shot is compared, so the ten from -10 to -1 are counted without
                // a sound.
                if (late >= 0 && shot++ >= 0)
                    shots[shot % 2].StartIn(LongestFrame - late);
            });
            heard.AddRange(test.Render(LongestFrame * (0.3f + 0.7f * random.NextSingle())));
        }

        var starts = new List<int>();
        for (int i = 0; i < heard.Count; i += 2)
        {
            // A tick swings past 1000 several times within its 218 samples. Asking for 1000 pairs
            // since the last start, about 21 ms, counts it once, and the next shot is some 3600
            // pairs away.
            if (Math.Abs((int)heard[i]) > 1000 && (starts.Count == 0 || i / 2 - starts[^1] > 1000))
                starts.Add(i / 2);
        }

        int[] gaps = [.. starts.Zip(starts.Skip(1), (one, next) => next - one)];
        Assert.True(gaps.Length > 15);
        // 48 pairs make a millisecond: 3600 / 48 = 75.
        Assert.All(gaps, gap => Assert.InRange(gap / 48f, Interval * 1000 - 1, Interval * 1000 + 1));
    }

    [Fact]
    public void Wind_outlasts_a_firefight()
    {
        using var test = new SoundTest();
        SoundInstance wind = test.Make(Beep with { Loops = true, Volume = 0.1f });
        wind.Start();
        // Twice as many shots as there are voices, each louder than the wind and than the shot
        // before. They have to take voices from each other and not from the loop.
        for (int i = 0; i < SoundOutput.VoiceCount * 2; i++)
            test.Make(Beep with { Volume = 0.5f + i * 0.001f }).Start();
        Assert.True(wind.IsPlaying);
    }

    [Fact]
    public void A_value_chooses_its_variant_and_loud_sounds_get_the_voices_of_quiet_ones()
    {
        using var test = new SoundTest();
        SoundInstance step = test.Make(new SoundEventData
        {
            Clips = ["beep"],
            VariantParameter = "surface",
            Variants = [new SoundVariant { From = 4, Clips = ["wood"] }, new SoundVariant { From = 7, Clips = ["metal"] }],
        });
        // 0 lies below both variants and keeps the clips of the event itself, 5 reaches the one
        // from 4, and 9 reaches both and takes the higher, from 7.
        foreach (int surface in new[] { 0, 5, 9 })
        {
            step.Set("surface", surface);
            step.Start();
        }

        Assert.Equal(["beep", "wood", "metal"], test.Loaded);

        var quiet = new SoundInstance[SoundOutput.VoiceCount];
        for (int i = 0; i < quiet.Length; i++)
        {
            quiet[i] = test.Make(Beep with { Volume = i == 7 ? 0.1f : 0.5f, Loops = true });
            quiet[i].Start();
        }

        // The step may have held a voice while the quiet ones started, so the last of them is
        // started again once that voice is free.
        step.Stop();
        quiet[^1].Start();
        SoundInstance loud = test.Make(Beep);
        loud.Start();
        // All voices belong to loops now, so being a loop protects nobody: number 7, at 0.1, gives
        // way, and its neighbour at 0.5 stays.
        Assert.Equal((true, false, true), (loud.IsPlaying, quiet[7].IsPlaying, quiet[8].IsPlaying));
    }

    [Fact]
    public void Without_a_device_sounds_end_when_they_would()
    {
        using var test = new TestWorld();
        test.World.Audio.Clips.Load = SoundTest.MakeClip;
        var beep = new SoundInstance(test.World.Audio, "beep", Beep);
        beep.Start();
        // The clip lasts half a second, which has to run out between the 25th and the 35th step by
        // the world's time alone, as no output asks for samples.
        test.Step(25);
        Assert.True(beep.IsPlaying);
        test.Step(10);
        Assert.False(beep.IsPlaying);

        test.World.Audio.Create("no/such/event").Start();
        // An unknown event can be started without harm, and two attempts leave a single error in
        // the log.
        test.World.Audio.Create("no/such/event").Start();
        Assert.Equal(1, test.Log.TakeErrors("no/such/event"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Headphones_that_are_put_on_or_set_free_later_are_heard_with_all_that_sounds_by_then(bool wereTaken)
    {
        using var test = new TestWorld();
        SoundOutput? headphones = null;
        // The lambda reads the variable anew on each call, so assigning headphones below is enough
        // for the next search to find them.
        test.World.Audio.FindDevice = () => headphones ?? (wereTaken ? throw new IOException("Another program has them.") : null);
        test.World.Audio.Clips.Load = SoundTest.MakeClip;
        test.World.Audio.OpenDevice();
        using var speaker = new VoiceSpeaker(test.World.Audio);
        var wind = new SoundInstance(test.World.Audio, "wind", Beep with { Loops = true });
        wind.Start();
        // Two steps of a second each leave time for another search.
        test.Step(2, 1);

        headphones = SoundOutput.OpenMemory();
        test.Step(2, 1);
        Assert.True(IsHeard());

        wind.Stop();
        // Takes out what was still on its way when the wind stopped, so that the next check hears
        // only what comes later.
        headphones.Render(0.1f);
        Assert.False(IsHeard());
        for (int i = 0; i < 5; i++)
            speaker.Write(SoundTest.MakeClip("speech").Samples.AsSpan(0, 1600));
        Assert.True(IsHeard());

        // Each call fetches another 0.1 s and so moves the output on.
        bool IsHeard() => Array.Exists(headphones.Render(0.1f), static sample => Math.Abs((int)sample) > 500);
    }

    [Fact]
    public void Nobody_waits_for_a_clip_that_must_be_read_first()
    {
        using var test = new TestWorld(new WorldOptions { RealTime = TimeProvider.System });
        using var mayRead = new ManualResetEventSlim();
        test.World.Audio.Clips.Load = name =>
        {
            // The limit keeps a failing test from hanging for good.
            mayRead.Wait(TimeSpan.FromSeconds(30));
            return SoundTest.MakeClip(name);
        };
        var beep = new SoundInstance(test.World.Audio, "beep", Beep);
        beep.Start();
        test.Step(3);
        // A sound whose clip is still being read counts as playing.
        Assert.True(beep.IsPlaying);
        Assert.False(mayRead.IsSet);

        mayRead.Set();
        // The world is stepped inside the condition, because the sound can only end while time
        // goes on.
        Assert.True(Patience.Until(() =>
        {
            test.Step();
            return !beep.IsPlaying;
        }));
    }

    /// <summary>The wind of each level takes 10 MB, and an evening leads through all of them.</summary>
    [Theory]
    [InlineData("storm", true, 2)]
    [InlineData("storm", false, 1)]
    [InlineData("beep", true, 1)]
    public void A_long_loop_leaves_memory_when_the_last_one_has_ended(string clip, bool loops, int readings)
    {
        using var test = new SoundTest();
        SoundInstance[] both = [test.Make(Beep with { Clips = [clip], Loops = loops }), test.Make(Beep with { Clips = [clip], Loops = loops })];
        Array.ForEach(both, static sound => sound.Start());
        test.Render(0.1f);
        // The other sound still uses the clip, so this restart must not read it again.
        both[0].Stop();
        both[0].Start();
        test.Render(0.1f);
        Assert.Single(test.Loaded);

        // Now nobody uses it. Only the long loop is given up and read a second time; a short clip,
        // or a long one that does not loop, stays.
        Array.ForEach(both, static sound => sound.Stop());
        both[0].Start();
        Assert.Contains(test.Render(0.1f), static sample => Math.Abs((int)sample) > 500);
        Assert.Equal(readings, test.Loaded.Count);
    }

    [Fact]
    public void A_voice_that_arrives_in_pieces_is_heard_whole()
    {
        using var test = new SoundTest();
        using var speaker = new VoiceSpeaker(test.World.Audio);
        using var microphone = new ClipMicrophone(SoundTest.MakeClip("speech"), test.World.Clock);
        microphone.Start();
        var piece = new short[533];
        var heard = new List<short>();
        // One second in 60 frames. The speaker gets a piece only every fourth frame and has to
        // bridge the time between.
        for (int frame = 0; frame < 60; frame++)
        {
            if (frame % 4 == 0)
                speaker.Write(piece.AsSpan(0, microphone.Read(piece)));
            heard.AddRange(test.Render(1f / 60f));
        }

        // FindIndex gives -1 if nothing was heard, which the range below rejects.
        int first = heard.FindIndex(s => Math.Abs((int)s) > 500);
        int longestPause = 0, pause = 0;
        // Counts samples in a row that are nearly silent, over both ears: 400 are 200 pairs, or
        // about 4 ms.
        foreach (short sample in heard.Skip(first))
            longestPause = Math.Max(longestPause, pause = Math.Abs((int)sample) < 100 ? pause + 1 : 0);
        Assert.InRange(first, 0, heard.Count / 3);
        Assert.True(longestPause < 400, $"A gap of {longestPause / 2 / 48} ms.");
    }

    sealed class SoundTest : IDisposable
    {
        readonly TestWorld world = new();
        readonly SoundOutput output = SoundOutput.OpenMemory();

        public SoundTest()
        {
            Ears = new SceneObject("ears").Transform;
            World.Audio.Listener = Ears;
            World.Audio.Output = output;
            World.Audio.Clips.Load = name =>
            {
                // Noted on each reading and not once for each name, so the count shows whether a
                // clip was read again.
                Loaded.Add(name);
                return MakeClip(name);
            };
        }

        public World World => world.World;

        public Transform Ears { get; }

        public List<string> Loaded { get; } = [];

        /// <summary>
        /// A mono sine wave with a peak of 12000, far above the 500 that tests take for audible. At
        /// 440 Hz a wave takes about 109 samples, at 8000 Hz six.
        /// </summary>
        public static SoundClip MakeClip(string name)
        {
            var samples = new short[name switch { "tick" => 218, "storm" => 40 * 48000, _ => 24000 }];   // two whole waves, 40 seconds, or half a second
            int pitch = name == "whistle" ? 8000 : 440;
            for (int i = 0; i < samples.Length; i++)
                samples[i] = (short)(12000 * Math.Sin(i * 2 * Math.PI * pitch / 48000));
            return new SoundClip(samples, 1, 48000);
        }

        public SoundInstance Make(SoundEventData data) => new(World.Audio, "test", data);

        /// <summary>
        /// The world and the output advance by the same time. Stepping World directly moves only
        /// the world's clock.
        /// </summary>
        public short[] Render(float seconds)
        {
            world.Step(1, seconds);
            return output.Render(seconds);
        }

        /// <summary>How loud each ear hears, after the output has settled on the latest values.</summary>
        public (double Left, double Right) Listen(float seconds)
        {
            Render(0.05f);
            short[] samples = Render(seconds);
            double left = 0, right = 0;
            for (int i = 0; i < samples.Length; i += 2)
            {
                left += (double)samples[i] * samples[i];
                right += (double)samples[i + 1] * samples[i + 1];
            }

            // The root of the mean square. Each ear has half of the samples, hence the 2: a full
            // sine with a peak of 12000 gives about 8485.
            return (Math.Sqrt(left / samples.Length * 2), Math.Sqrt(right / samples.Length * 2));
        }

        public void Dispose() => world.Dispose();
    }
}
