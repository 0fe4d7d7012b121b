using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Times and days as chats and lists show them, in the current language and the device's time zone.</summary>
public static class DateText
{
    static readonly Logger Log = Logger.Create(typeof(DateText));

    public static long NowUnixMillis() => World.Current.Clock.GetUtcNow().ToUnixTimeMilliseconds();

    public static DateTime FromUnixMillis(long milliseconds) =>
        TimeZoneInfo.ConvertTime(DateTimeOffset.FromUnixTimeMilliseconds(milliseconds), World.Current.Clock.LocalTimeZone).DateTime;

    public static bool IsSameDay(DateTime a, DateTime b) => a.Date == b.Date;

    /// <summary>"9:05"</summary>
    public static string TimeOfDayText(DateTime time) => $"{time.Hour}:{TimeFormat.TwoDigits(time.Minute)}";

    public static string MonthName(int month)
    {
        switch (month)
        {
            case 1: return LocalizedTerms.Dates.January;
            case 2: return LocalizedTerms.Dates.February;
            case 3: return LocalizedTerms.Dates.March;
            case 4: return LocalizedTerms.Dates.April;
            case 5: return LocalizedTerms.Dates.May;
            case 6: return LocalizedTerms.Dates.June;
            case 7: return LocalizedTerms.Dates.July;
            case 8: return LocalizedTerms.Dates.August;
            case 9: return LocalizedTerms.Dates.September;
            case 10: return LocalizedTerms.Dates.October;
            case 11: return LocalizedTerms.Dates.November;
            case 12: return LocalizedTerms.Dates.December;
            default:
                Log.Error($"There is no month {month}.");
                return "?";
        }
    }

    /// <summary>The first three letters of a month's name.</summary>
    public static string ShortMonthName(int month)
    {
        string name = MonthName(month);
        return name.Length > 3 ? name[..3] : name;
    }

    /// <summary>For one message: the time if it is from today, else the day, with the year if it is another one.</summary>
    public static string MessageTimeText(long milliseconds)
    {
        DateTime date = FromUnixMillis(milliseconds);
        DateTime today = Today();
        if (date >= today)
            return TimeOfDayText(date);
        if (IsSameDay(date, today.AddDays(-1)))
            return LocalizedTerms.Dates.Yesterday;
        string day = $"{date.Day} {ShortMonthName(date.Month)}";
        return date.Year == today.Year ? day : $"{day} {date.Year}";
    }

    /// <summary>For the line above the messages of one day.</summary>
    public static string DayHeaderText(DateTime date) =>
        IsSameDay(date, Today()) ? LocalizedTerms.Dates.Today : $"{date.Day} {MonthName(date.Month)} {date.Year}";

    static DateTime Today() => FromUnixMillis(NowUnixMillis()).Date;
}
