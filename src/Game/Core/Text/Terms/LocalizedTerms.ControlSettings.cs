namespace Quorvane.Zandrove;

public static partial class LocalizedTerms
{
    public static class ControlSettings
    {
        public static string Title => Of(nameof(ControlSettings));

        public static string FixedJoystick => Of(nameof(ControlSettings));

        public static string FloatingJoystick => Of(nameof(ControlSettings));

        public static string FreeTouch => Of(nameof(ControlSettings));

        public static string JumpButton => Of(nameof(ControlSettings));

        public static string JumpSwipe => Of(nameof(ControlSettings));

        public static string Layout => Of(nameof(ControlSettings));
    }
}
