namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// Tells which part of a clip is new in a frame, so that what stands in it happens once. All times are shares of the clip.
/// </summary>
public sealed class ClipProgress
{
    /// <summary>Copies of other players may go back a little between two frames; only a clip that begins anew goes back further.</summary>
    const float Jitter = 0.1f;

    float reached = float.NaN;

    /// <summary>Another clip comes next.</summary>
    public void Reset() => reached = float.NaN;

    /// <summary>Goes on to a time.</summary>
    /// <param name="step">The share of the clip that a frame takes.</param>
    /// <returns>What lies after this, up to and including the time, is new.</returns>
    public float Advance(float time, float step)
    {
        float from = reached;
        if (!(time >= reached - Jitter))
        {
            // A clip that has just begun includes its start. Whoever sees it only from its middle on gets only the rest.
            from = time <= Math.Max(step, Jitter) ? float.NegativeInfinity : time - step;
        }

        reached = Math.Max(from, time);
        return from;
    }
}
