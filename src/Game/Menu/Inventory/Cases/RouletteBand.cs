using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>
/// A band of things that runs past a marker, and stops with the marker on one that is known beforehand. It knows no screen: its places
/// are counted in things, and thing i lies under the marker while the place is within half a thing of i.
/// </summary>
public sealed class RouletteBand<T>
    where T : class
{
    /// <summary>How far from its middle the marker may stand on the winner; half a thing would be its edge.</summary>
    const float FarthestFromMiddle = 0.36f;

    /// <summary>Where the band's steepest slowing begins: <see cref="Motion.Arrive"/> starts with three times its mean speed.</summary>
    const float StartOfArrival = 3;

    T[] strip = [];
    T[] lastStrip = [];
    int lastBegins = int.MaxValue;
    int winnerIndex;
    double start;
    double way;
    double elapsed;
    double duration;

    /// <summary>What lies under the marker, and how far from its middle.</summary>
    public double Place { get; private set; }

    public bool IsRunning { get; private set; }

    /// <summary>The winner is known, and the band slows down towards it.</summary>
    public bool IsStopping => lastBegins != int.MaxValue;

    /// <summary>The thing under the marker.</summary>
    public int Middle => (int)Math.Round(Place, MidpointRounding.AwayFromZero);

    /// <summary>A place of the band, also one that has passed or is still to come.</summary>
    public T this[int index] => index < lastBegins ? strip[Wrap(index, strip.Length)] : lastStrip[Wrap(index - lastBegins, lastStrip.Length)];

    /// <summary>Runs at full speed until <see cref="StopAt"/>.</summary>
    /// <param name="things">They come again and again.</param>
    /// <param name="seconds">How long the band will take to stop, which says how fast it runs.</param>
    public void Spin(T[] things, float seconds)
    {
        ArgumentNullException.ThrowIfNull(things);
        ArgumentOutOfRangeException.ThrowIfZero(things.Length);
        (strip, lastStrip, lastBegins) = (things, [], int.MaxValue);
        duration = seconds;
        Place = 0;
        IsRunning = true;
    }

    /// <summary>Slows down from here on. What is in sight stays; only what is still to come is taken from the new things.</summary>
    /// <param name="things">As many as pass until the band rests, and one more.</param>
    /// <param name="inSight">How many things can be seen at each side of the one in the middle.</param>
    public void StopAt(T[] things, T winner, int inSight)
    {
        ArgumentNullException.ThrowIfNull(things);
        ArgumentNullException.ThrowIfNull(winner);
        winnerIndex = Middle + things.Length - 1;
        lastBegins = Middle + inSight + 1;
        if (winnerIndex < lastBegins)
            throw new ArgumentException($"{things.Length} things pass too soon: {inSight} are in sight behind the marker.", nameof(things));
        lastStrip = [.. things];
        lastStrip[Wrap(winnerIndex - lastBegins, lastStrip.Length)] = winner;

        // The band rests where it would have anyhow, unless the marker came too near to the winner's edge. Nobody sees its speed change.
        double rest = winnerIndex + Math.Clamp(Place - Middle, -FarthestFromMiddle, FarthestFromMiddle);
        duration *= (rest - Place) / (things.Length - 1);
        (start, way, elapsed) = (Place, rest - Place, 0);
    }

    /// <returns>How many things have passed the marker.</returns>
    public int Step(float seconds)
    {
        if (!IsRunning)
            return 0;
        int before = Middle;
        if (!IsStopping)
        {
            Place += seconds * StartOfArrival * (strip.Length - 1) / duration;
            return Middle - before;
        }

        elapsed += seconds;
        Place = start + (way * Motion.Arrive((float)(elapsed / duration)));
        IsRunning = elapsed < duration;
        return Middle - before;
    }

    public void Reset()
    {
        (strip, lastStrip, lastBegins) = ([], [], int.MaxValue);
        Place = 0;
        IsRunning = false;
    }

    static int Wrap(int index, int length) => ((index % length) + length) % length;
}
