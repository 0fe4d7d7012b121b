namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class WeaponBuy
    {
        public static string TimeLeft => Of(nameof(WeaponBuy));
    }
}
