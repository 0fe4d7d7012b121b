/*
 * Names the announcements that the bomb mode plays: code such as RoundEndingState passes one of
 * these keys to PlaySoundEvent, and SetUpMode in DefuseController goes through the whole list
 * beforehand to prepare each sound.
 */
using System.Collections.Immutable;

namespace Quorvane.Zandrove.Match;

/// <summary>What the bomb mode lets everybody hear: events of <c>assets/data/sounds/announcements.json</c>.</summary>
static class DefuseSoundEvents
{
    public const string RoundStart = "announcements/round_start";
    public const string LastKill = "announcements/last_kill";
    public const string CtWin = "announcements/ct_win";
    public const string TrWin = "announcements/tr_win";
    public const string BombHasBeenPlanted = "announcements/bomb_planted";
    public const string BombHasBeenDefused = "announcements/bomb_defused";
    public const string PlantingTheBomb = "announcements/planting";
    public const string DefusingTheBomb = "announcements/defusing";

    /// <summary>
    /// A new constant must be added here too, since SetUpMode prepares only what this list holds.
    /// </summary>
    public static ImmutableArray<string> All { get; } = [BombHasBeenDefused, BombHasBeenPlanted, CtWin, DefusingTheBomb, LastKill, PlantingTheBomb, RoundStart, TrWin];
}
