/*
 * Numbers the levels from worst to best, so code can compare, clamp and subtract them.
 */
namespace Quorvane.Zandrove.Settings.Video;

public enum QualityLevel
{
    VeryHigh = 4,
    High = 3,
    Medium = 2,
    Low = 1,
    VeryLow = 0,
    Disabled = -1,
}
