/*
 * Supplies the labels for touch, joystick, aiming and jump settings. The getters take no arguments
 * and read no setting, so the caller decides which choice is active and only then reads the term
 * for it.
 */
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

        public static string Layout => Of(nameof(ControlSettings));

        public static string Sensitivity => Of(nameof(ControlSettings));

        /// <summary>
        /// Requested as a whole term and not put together from Sensitivity, so the two can differ
        /// freely in wording.
        /// </summary>
        public static string ScopeSensitivity => Of(nameof(ControlSettings));

        public static string Acceleration => Of(nameof(ControlSettings));

        public static string Sight => Of(nameof(ControlSettings));

        public static string SightColor => Of(nameof(ControlSettings));

        public static string TouchScreen => Of(nameof(ControlSettings));

        /// <summary>
        /// One of three jump terms, beside JumpButton and JumpDoubleTap; check which one a label
        /// reads before changing it.
        /// </summary>
        public static string Jump => Of(nameof(ControlSettings));

        public static string JumpDoubleTap => Of(nameof(ControlSettings));

        public static string Joystick => Of(nameof(ControlSettings));

        public static string ShootButton => Of(nameof(ControlSettings));
    }
}
