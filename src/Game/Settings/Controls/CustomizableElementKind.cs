namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>What can be arranged on a touch screen. Each kind has limits of its own for its size.</summary>
public enum CustomizableElementKind
{
    InteractableButton = 0,
    WeaponInfoView = 1,
    Joystick = 2,
}
