using System.Globalization;
using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Countdowns and lengths of time as short texts.</summary>
public static class TimeFormat
{
    public static string TwoDigits(int number) => number > 9 ? number.ToString(CultureInfo.InvariantCulture) : $"0{number}";

    /// <summary>"02:05". Whole hours are not shown.</summary>
    public static string MinutesSecondsText(double seconds)
    {
        TimeSpan time = ToTime(seconds);
        return $"{TwoDigits(time.Minutes)}:{TwoDigits(time.Seconds)}";
    }

    /// <summary>"02:05" into a clock that runs down: 00:00 is the end, not the last second. The same second again costs nothing.</summary>
    public static void WriteMinutesSeconds(this Text text, double seconds)
    {
        TimeSpan time = TimeSpan.FromSeconds(Math.Ceiling(ToTime(seconds).TotalSeconds));
        text.Write([Digit(time.Minutes / 10), Digit(time.Minutes % 10), ':', Digit(time.Seconds / 10), Digit(time.Seconds % 10)]);

        static char Digit(int value) => (char)('0' + Math.Abs(value));
    }

    /// <summary>"5 s", from 0 to 59.</summary>
    public static string SecondsText(double seconds) => $"{ToTime(seconds).Seconds} s";

    // Rounded to the millisecond first, so that 59.9996 s is a full minute.
    static TimeSpan ToTime(double seconds) => TimeSpan.FromMilliseconds(Math.Round(seconds * 1000));
}
