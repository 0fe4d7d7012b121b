using Quorvane.Engine;

namespace Quorvane.Zandrove.Look;

/// <summary>The type scale. Sizes are canvas units of a screen that is 720 high.</summary>
public static class TextStyles
{
    /// <summary>A round's result, a countdown.</summary>
    public static TextStyle Display { get; } = new(56, FontWeight.Bold, 1.1f, -0.02f, EvenDigits: true);

    /// <summary>What a thing is called on a screen of its own.</summary>
    public static TextStyle Huge { get; } = new(88, FontWeight.Bold, 1.05f, -0.03f);

    /// <summary>A player, a pack, a case: whom or what a panel is about.</summary>
    public static TextStyle Name { get; } = new(34, FontWeight.Bold, 1.2f, -0.02f);

    /// <summary>The name of a screen of the menu.</summary>
    public static TextStyle Screen { get; } = new(32, FontWeight.Bold, 1.2f, -0.015f);

    /// <summary>The name of a screen of a match.</summary>
    public static TextStyle Title { get; } = new(30, FontWeight.Bold, 1.2f, -0.015f);

    /// <summary>What a dialog asks or tells.</summary>
    public static TextStyle Question { get; } = new(24, FontWeight.Bold, 1.25f, -0.015f);

    /// <summary>The name of a panel.</summary>
    public static TextStyle Heading { get; } = new(20, FontWeight.SemiBold, 1.25f, -0.005f);

    public static TextStyle Body { get; } = new(15, FontWeight.Regular, 1.4f);

    /// <summary>Names and values in rows of body text.</summary>
    public static TextStyle Strong { get; } = new(15, FontWeight.SemiBold, 1.4f);

    public static TextStyle Button { get; } = new(15, FontWeight.SemiBold, 1.2f);

    /// <summary>Tabs, and amounts of money in a row.</summary>
    public static TextStyle Tab { get; } = new(16, FontWeight.SemiBold, 1.2f, 0, EvenDigits: true);

    /// <summary>What stands alone in a high row: a setting, a sender, the balance.</summary>
    public static TextStyle Row { get; } = new(17, FontWeight.SemiBold, 1.3f, 0, EvenDigits: true);

    /// <summary>Below an icon, beside a name.</summary>
    public static TextStyle Caption { get; } = new(12, FontWeight.SemiBold, 1.35f, 0, EvenDigits: true);

    public static TextStyle Small { get; } = new(13, FontWeight.Medium, 1.35f);

    /// <summary>Captions in capitals above a value.</summary>
    public static TextStyle Label { get; } = new(11, FontWeight.SemiBold, 1.3f, 0.08f);

    /// <summary>The one big number in a corner of the screen.</summary>
    public static TextStyle HudLarge { get; } = new(40, FontWeight.Bold, 1.2f, -0.02f, EvenDigits: true);

    /// <summary>The numbers beside it.</summary>
    public static TextStyle HudMedium { get; } = new(22, FontWeight.SemiBold, 1.2f, 0, EvenDigits: true);

    public static TextStyle HudSmallNumber { get; } = new(17, FontWeight.Medium, 1.1f, 0, EvenDigits: true);
}
