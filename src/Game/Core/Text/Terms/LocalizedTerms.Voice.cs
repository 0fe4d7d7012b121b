/*
 * Hands Of the group "Voice" for texts on why voice isn't working.
 */
namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class Voice
    {
        public static string NoMicrophone => Of(nameof(Voice));

        public static string IsOff => Of(nameof(Voice));
    }
}
