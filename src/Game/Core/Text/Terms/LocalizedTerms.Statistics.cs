namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Statistics
    {
        public static string Draw => Of(nameof(Statistics));

        public static string Win => Of(nameof(Statistics));
    }
}
