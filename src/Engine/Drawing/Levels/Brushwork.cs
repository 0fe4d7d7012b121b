using System.Numerics;
using System.Runtime.CompilerServices;

namespace Quorvane.Engine;

/// <summary>
/// The strokes in which all surfaces of a level are painted. Without them a wall has one colour, and whoever stands before it sees nothing else.
/// They lie in the picture of its light, which is read for each pixel anyway: so they cost a frame nothing.
/// </summary>
static class Brushwork
{
    /// <summary>Of the pattern in pixels of light, each about 5 cm. It repeats itself, and its edges fit.</summary>
    const int Side = 256;

    /// <summary>By which share a stroke changes red more and blue less than green: light ones are warm, dark ones cool.</summary>
    const float Warmth = 0.6f;

    /// <summary>How strong strokes are in rooms, where they look like dirt on ceilings.</summary>
    const float Indoors = 0.35f;

    /// <summary>
    /// Compiled at once to its last form: a call in it is one for each of four million pixels, and in the first form the runtime counts them.
    /// </summary>
    /// <param name="light">As square roots: that of the sky in its colours, that of the sun in its alpha.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void PaintOver(Picture light)
    {
        float[] pattern = Paint();
        for (int y = 0; y < light.Height; y++)
        {
            Span<byte> row = light.Pixels.AsSpan(y * light.Width * 4, light.Width * 4);
            ReadOnlySpan<float> strokes = pattern.AsSpan(y % Side * Side, Side);
            for (int x = 0; x < light.Width; x++)
            {
                Span<byte> pixel = row.Slice(x * 4, 4);
                float tone = strokes[x % Side] * float.Lerp(Indoors, 1, ShareOfDay(pixel));
                pixel[0] = Change(pixel[0], tone * (1 + Warmth));
                pixel[1] = Change(pixel[1], tone);
                pixel[2] = Change(pixel[2], tone * (1 - Warmth));
                pixel[3] = Change(pixel[3], tone);
            }
        }
    }

    /// <summary>Lamps are warm and the sky is cool: by that, one tells a room from a street, though both may be as bright.</summary>
    static float ShareOfDay(ReadOnlySpan<byte> light) => Math.Clamp((light[3] + light[2] - (0.8f * light[0])) / 8, 0, 1);

    static byte Change(byte value, float share) => (byte)Math.Min((value * (1 + share)) + 0.5f, 255);

    static float[] Paint()
    {
        var pattern = new float[Side * Side];
        var random = new Random(5);
        Add(pattern, 7, 13, 0.075f, random);
        Add(pattern, 17, 29, 0.055f, random);
        return pattern;
    }

    /// <summary>One stroke in each field of a grid, at any place in it. Each pixel belongs to the nearest, with soft edges.</summary>
    /// <param name="strength">By which share the strongest stroke is lighter or darker than the surface.</param>
    static void Add(float[] pattern, int across, int down, float strength, Random random)
    {
        var strokes = new (Vector2 Place, float Tone)[across * down];
        for (int i = 0; i < strokes.Length; i++)
            strokes[i] = (new Vector2(random.NextSingle(), random.NextSingle()), ((random.NextSingle() * 2) - 1) * strength);
        float pixel = (across + down) / (2f * Side);
        for (int i = 0; i < pattern.Length; i++)
        {
            var at = new Vector2(((i % Side) + 0.5f) * across / Side, ((i / Side) + 0.5f) * down / Side);
            (float Distance, float Tone) first = (float.MaxValue, 0), second = first;
            for (int field = 0; field < 9; field++)
            {
                int x = (int)at.X + (field % 3) - 1, y = (int)at.Y + (field / 3) - 1;
                var (place, tone) = strokes[((y + down) % down * across) + ((x + across) % across)];
                float distance = Vector2.Distance(at, new Vector2(x, y) + place);
                if (distance < first.Distance)
                    (first, second) = ((distance, tone), first);
                else if (distance < second.Distance)
                    second = (distance, tone);
            }

            float share = Math.Max(0, 0.5f - ((second.Distance - first.Distance) / (2 * pixel)));
            pattern[i] += float.Lerp(first.Tone, second.Tone, share);
        }
    }
}
