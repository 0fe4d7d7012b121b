namespace Quorvane.Vorn;

static class UnixTime
{
    public static long NowMilliseconds => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
}
