using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Bots;

/// <summary>What a side does in a round. Its bots agree without a word: all read the same plan out of the round's start time.</summary>
/// <param name="Site">Where the attackers want to plant. For defenders, the site that has one more of them.</param>
/// <param name="SecondsToWait">Attackers gather so long in the middle before they go there.</param>
/// <param name="HasFlank">Some attackers come by another way than the shortest.</param>
/// <param name="Saves">Nobody buys what isn't a rifle, so that all have one in the next round.</param>
/// <param name="GivesUp">The last few keep their guns for the next round, when this one is hopeless.</param>
sealed record RoundPlan(int Site, double SecondsToWait, bool HasFlank, bool Saves, bool GivesUp)
{
    const float WaitingChance = 0.3f;
    const float FlankChance = 0.8f;
    const float SavingChance = 0.3f;
    const float GivingUpChance = 0.7f;

    public static RoundPlan Of(RelayRoom room, Team side)
    {
        var random = new WorldRandom((ulong)BitConverter.DoubleToInt64Bits(room.GetRoundStartTime()) + (ulong)side);
        int site = random.Range(0, 2);
        double wait = random.Chance(WaitingChance) ? random.Range(6f, 16f) : 0;
        return new RoundPlan(site, wait, random.Chance(FlankChance), random.Chance(SavingChance), random.Chance(GivingUpChance));
    }
}
