using Quorvane.Relay;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// How far a player has come on the ladder. Nothing of it is sent: every client works it out from the calls of
/// <see cref="ArmsRaceRpcHelper"/>, in their order.
/// </summary>
public static class ArmsRacePlayerProps
{
    public const string LevelKey = ".armsRaceLevel";

    const string LevelTimeKey = ".armsRaceLevelTime";
    const string LevelKillsKey = ".armsRaceLevelKills";

    /// <summary>How many weapons the player has won, and so also the number of the one to fight with. It is the player's score.</summary>
    public static int GetLevel(this RelayPlayer player) => player.GetValue(LevelKey, 0);

    /// <summary>Server time of the last change.</summary>
    public static double GetLevelTime(this RelayPlayer player) => player.GetValue(LevelTimeKey, 0.0);

    /// <summary>Kills that count for the next level. Only the player's own client knows them.</summary>
    public static int GetLevelKills(this RelayPlayer player) => player.GetValue(LevelKillsKey, 0);

    public static int IncrementLevelKills(this RelayPlayer player)
    {
        int kills = player.GetLevelKills() + 1;
        player.CustomProperties[LevelKillsKey] = kills;
        return kills;
    }

    /// <summary>Levels rise one by one. Two kills in a moment claim the same level, and the second claim comes to nothing.</summary>
    /// <param name="time">Server time.</param>
    /// <param name="level">What the player claims.</param>
    /// <returns>Whether the player has risen.</returns>
    public static bool ApplyLevelUp(this RelayPlayer player, double time, int level)
    {
        if (level != player.GetLevel() + 1)
            return false;
        player.SetLevel(level, time);
        return true;
    }

    /// <summary>One level, whatever the player claims, and never below the first.</summary>
    /// <param name="time">Server time.</param>
    public static void ApplyLevelDown(this RelayPlayer player, double time) => player.SetLevel(Math.Max(player.GetLevel() - 1, 0), time);

    public static void ResetLevel(this RelayPlayer player) => player.SetLevel(0, 0);

    static void SetLevel(this RelayPlayer player, int level, double time)
    {
        player.CustomProperties[LevelKillsKey] = 0;
        player.CustomProperties[LevelTimeKey] = time;
        player.CustomProperties[LevelKey] = level;
        player.TellChange(LevelKey, level);
    }
}
