namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Deathmatch
    {
        public static string Winner => Of(nameof(Deathmatch));
    }
}
