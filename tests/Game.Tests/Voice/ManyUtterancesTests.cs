using Quorvane.Engine;
using Xunit;

namespace Quorvane.Zandrove.Tests.Voice;

/// <summary>Whoever talks all evening is heard to the last word.</summary>
public sealed class ManyUtterancesTests
{
    const int Utterances = 500;

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Each_is_heard_whole_and_silence_follows(int frameRate)
    {
        using var mates = new TalkingMates(frameRate);
        var random = new Random(frameRate);
        for (int i = 0; i < Utterances; i++)
        {
            int frames = (int)((0.1 + (random.NextDouble() * 2.9)) * frameRate);
            mates.Talk(true);
            double heard = Listen(frames);
            mates.Talk(false);
            heard += Listen((int)(0.6 * frameRate));
            double said = frames / (double)frameRate;
            Assert.True(Math.Abs(heard - said) < 0.03, $"Of utterance {i}, {said:0.000} s long, {heard:0.000} s were heard.");
            Assert.Equal(0, Listen(random.Next(1, frameRate / 2)));
        }

        // Seconds in which the mate hears the hum.
        double Listen(int frames)
        {
            const int halfWave = SoundOutput.SampleRate / 400;
            int heard = 0;
            int quiet = int.MaxValue;
            for (int frame = 0; frame < frames; frame++)
            {
                mates.Worlds.Run(1.0 / frameRate);
                short[] samples = mates.OutputOf(TalkingMates.Mate).Render(1f / frameRate);
                for (int i = 0; i < samples.Length; i += 2)
                {
                    if (quiet < int.MaxValue)
                        quiet++;
                    if (Math.Abs((int)samples[i]) < 1000)
                        continue;
                    if (quiet <= halfWave)
                        heard += quiet;
                    quiet = 0;
                }
            }

            return heard / (double)SoundOutput.SampleRate;
        }
    }
}
