namespace Quorvane.Zandrove.Tools;

/// <summary>
/// A key or button that is struck, not held. It is down for some frames, as under a finger, and then up for as many: the game counts only
/// when it goes down.
/// </summary>
struct Stroke
{
    const int Frames = 3;

    int left;

    /// <summary>Once a frame.</summary>
    /// <param name="isWanted">A stroke shall begin. One that is on its way goes on in any case.</param>
    /// <returns>Whether it is down.</returns>
    public bool Next(bool isWanted)
    {
        left = left > 0 ? left - 1 : isWanted ? 2 * Frames : 0;
        return left > Frames;
    }
}
