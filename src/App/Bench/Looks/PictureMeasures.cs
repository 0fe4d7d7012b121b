using System.Runtime.InteropServices;
using Quorvane.Engine;

namespace Quorvane.Zandrove.App.Bench.Looks;

/// <summary>What can be counted in pictures of the game that players would otherwise only feel.</summary>
static class PictureMeasures
{
    /// <summary>Colours that differ by no more, of 255, look like one.</summary>
    const int SameColour = 12;

    /// <summary>Share of the picture that the largest connected area of one colour covers.</summary>
    public static double LargestArea(Picture picture)
    {
        const int seeds = 12, steps = 4;
        var counts = new Dictionary<(int R, int G, int B), int>();
        ReadOnlySpan<byte> pixels = picture.Pixels;
        for (int i = 0; i < pixels.Length; i += 4)
            CollectionsMarshal.GetValueRefOrAddDefault(counts, (pixels[i] / steps, pixels[i + 1] / steps, pixels[i + 2] / steps), out _)++;
        int largest = 0;
        foreach (var (r, g, b) in counts.OrderByDescending(c => c.Value).Take(seeds).Select(c => c.Key))
            largest = Math.Max(largest, LargestAreaOf(picture, (r * steps) + (steps / 2), (g * steps) + (steps / 2), (b * steps) + (steps / 2)));
        return (double)largest / (picture.Width * picture.Height);
    }

    static int LargestAreaOf(Picture picture, int r, int g, int b)
    {
        bool[] isLeft = new bool[picture.Width * picture.Height];
        for (int i = 0; i < isLeft.Length; i++)
        {
            ReadOnlySpan<byte> pixel = picture.Pixels.AsSpan(i * 4, 3);
            isLeft[i] = Math.Abs(pixel[0] - r) <= SameColour && Math.Abs(pixel[1] - g) <= SameColour && Math.Abs(pixel[2] - b) <= SameColour;
        }

        int largest = 0;
        var waiting = new Stack<int>();
        for (int start = 0; start < isLeft.Length; start++)
        {
            int count = 0;
            Take(start);
            while (waiting.TryPop(out int place))
            {
                count++;
                int x = place % picture.Width;
                if (x > 0)
                    Take(place - 1);
                if (x < picture.Width - 1)
                    Take(place + 1);
                Take(place - picture.Width);
                Take(place + picture.Width);
            }

            largest = Math.Max(largest, count);
        }

        return largest;

        void Take(int place)
        {
            if ((uint)place >= (uint)isLeft.Length || !isLeft[place])
                return;
            isLeft[place] = false;
            waiting.Push(place);
        }
    }

    /// <summary>
    /// How far the edges of somebody stand out from what is behind, from 0 to 1: the mean difference of brightness and colour along
    /// the outline; and the part of the outline that is lost because it hardly differs. Null if nobody is seen.
    /// </summary>
    /// <param name="empty">The same view without anybody.</param>
    /// <param name="one">With somebody there.</param>
    /// <param name="other">The same with another line around them: a part that melts into the wall is found by it.</param>
    public static (double Contrast, double Lost)? ContrastOfOutline(Picture empty, Picture one, Picture other)
    {
        const int leastDifference = 6, leastPixels = 60, hardToSee = 40;
        double sum = 0;
        int count = 0, lost = 0;
        for (int y = 1; y < empty.Height - 1; y++)
        {
            for (int x = 1; x < empty.Width - 1; x++)
            {
                int place = (y * empty.Width) + x;
                if (!IsSomebody(place) || (IsSomebody(place - 1) && IsSomebody(place + 1) && IsSomebody(place - empty.Width) && IsSomebody(place + empty.Width)))
                    continue;
                int difference = Difference(empty, one, place);
                sum += difference;
                lost += difference < hardToSee ? 1 : 0;
                count++;
            }
        }

        return count < leastPixels ? null : (sum / count / 255, (double)lost / count);

        bool IsSomebody(int place) => Difference(empty, one, place) > leastDifference || Difference(empty, other, place) > leastDifference;
    }

    /// <summary>Of the channel that differs most.</summary>
    static int Difference(Picture a, Picture b, int place)
    {
        int i = place * 4;
        return Math.Max(Math.Abs(a.Pixels[i] - b.Pixels[i]), Math.Max(Math.Abs(a.Pixels[i + 1] - b.Pixels[i + 1]), Math.Abs(a.Pixels[i + 2] - b.Pixels[i + 2])));
    }

    /// <summary>
    /// Share of the picture that grows brighter and darker again more often than photosensitive people can bear. The usual limit is
    /// three times a second on a tenth of the view; a change counts from a tenth of the brightest white on.
    /// </summary>
    /// <param name="frames">One after the other, at most a second of them.</param>
    public static double FlickeringShare(IReadOnlyList<Picture> frames)
    {
        const float change = 0.1f;
        const int step = 4, bearable = 3;
        int flickering = 0, count = 0;
        for (int place = 0; place < frames[0].Pixels.Length; place += 4 * step)
        {
            float turning = BrightnessOf(frames[0], place);
            int rises = 0;
            bool isRising = false;
            foreach (Picture frame in frames)
            {
                float now = BrightnessOf(frame, place);
                if (isRising ? now > turning : now < turning)
                    turning = now;
                else if (isRising ? now < turning - change : now > turning + change)
                    (turning, isRising, rises) = (now, !isRising, isRising ? rises : rises + 1);
            }

            count++;
            flickering += rises > bearable ? 1 : 0;
        }

        return (double)flickering / count;
    }

    /// <summary>As light, from 0 to 1.</summary>
    static float BrightnessOf(Picture picture, int i)
    {
        return (0.2126f * Light(picture.Pixels[i])) + (0.7152f * Light(picture.Pixels[i + 1])) + (0.0722f * Light(picture.Pixels[i + 2]));

        static float Light(byte shown) => MathF.Pow(shown / 255f, 2.2f);
    }
}
