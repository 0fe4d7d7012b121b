/*
 * Gives the radio buttons for JoystickType their captions, through a formatter that maps each
 * value to its localized term.
 */
namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>How the stick under the left thumb behaves.</summary>
public sealed class JoystickTypeField : RadioButtonGroup<JoystickType>
{
    /// <summary>
    /// A value without an arm throws, so a new joystick type needs one here.
    /// </summary>
    protected override void UseDefaultFormatter() => SetFormatter(static type => type switch
    {
        JoystickType.Fixed => LocalizedTerms.ControlSettings.FixedJoystick,
        JoystickType.Floating => LocalizedTerms.ControlSettings.FloatingJoystick,
        JoystickType.FreeTouch => LocalizedTerms.ControlSettings.FreeTouch,
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, "There is no such joystick."),
    });
}
