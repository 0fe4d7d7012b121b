namespace Quorvane.RelayServer;

/// <summary>
/// What a room keeps for late joiners on one user's account, under all the numbers that they have had there: coming again refills nothing.
/// Everybody has a share of their own, so nobody's calls wait for the place that others have taken.
/// </summary>
sealed class KeptShare
{
    /// <summary>
    /// A whole match keeps about a kilobyte for each player, and 80 for one who does nothing but throw weapons about. Newcomers read it all.
    /// </summary>
    const int MostBytes = 256 * 1024;

    /// <summary>A game that is refused by mistake plays on for a while. Who goes on like this means it.</summary>
    const int MostRefusals = 100;

    int refusals;

    public int Bytes { get; set; }

    /// <summary>Refused again and again.</summary>
    public bool IsAbused => refusals > MostRefusals;

    public bool MayGrow()
    {
        if (Bytes < MostBytes)
            return true;
        refusals++;
        return false;
    }
}
