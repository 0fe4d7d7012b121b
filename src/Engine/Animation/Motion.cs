using System.Numerics;

namespace Quorvane.Engine;

/// <summary>What a state shows: one clip, or a tree that blends clips by parameters.</summary>
abstract class Motion
{
    /// <summary>Gives each clip below its part of the share. Parts add up to the share.</summary>
    public abstract void Weigh(float[] parameters, Span<float> weights, float share);
}

sealed class ClipMotion(int clip) : Motion
{
    public override void Weigh(float[] parameters, Span<float> weights, float share) => weights[clip] += share;
}

/// <summary>Blends neighbours along one parameter.</summary>
sealed class LineBlend(int parameter, float[] places, Motion[] motions) : Motion
{
    public override void Weigh(float[] parameters, Span<float> weights, float share)
    {
        float value = parameters[parameter];
        int next = 0;
        while (next < places.Length && places[next] <= value)
            next++;
        if (next == 0 || next == places.Length)
        {
            motions[Math.Min(next, places.Length - 1)].Weigh(parameters, weights, share);
            return;
        }

        float part = (value - places[next - 1]) / (places[next] - places[next - 1]);
        if (part < 1)
            motions[next - 1].Weigh(parameters, weights, share * (1 - part));
        if (part > 0)
            motions[next].Weigh(parameters, weights, share * part);
    }
}

/// <summary>
/// Blends motions that lie anywhere in the plane of two parameters. Each fades out on the way to every other one, so that
/// only one shows at its own place and nothing jumps in between.
/// </summary>
sealed class PlaneBlend(int parameterX, int parameterY, Vector2[] places, Motion[] motions) : Motion
{
    public override void Weigh(float[] parameters, Span<float> weights, float share)
    {
        var at = new Vector2(parameters[parameterX], parameters[parameterY]);
        Span<float> parts = stackalloc float[places.Length];
        float sum = 0;
        for (int i = 0; i < places.Length; i++)
        {
            float part = 1;
            for (int other = 0; other < places.Length && part > 0; other++)
            {
                if (other == i)
                    continue;
                Vector2 way = places[other] - places[i];
                part = Math.Min(part, 1 - (Vector2.Dot(at - places[i], way) / way.LengthSquared()));
            }

            parts[i] = Math.Max(0, part);
            sum += parts[i];
        }

        for (int i = 0; i < places.Length; i++)
        {
            if (parts[i] > 0)
                motions[i].Weigh(parameters, weights, share * parts[i] / sum);
        }
    }
}
