namespace Quorvane.Zandrove.Look;

/// <summary>Which canvas lies above which.</summary>
public static class CanvasOrder
{
    /// <summary>A picture in place of the world.</summary>
    public const int Backdrop = -100;

    /// <summary>Crosshair and marks: what moves in every frame of a match.</summary>
    public const int MovingHud = -20;

    /// <summary>That and from where the player is hit is also seen on the black around the glass of a telescope.</summary>
    public const int Hits = -18;

    /// <summary>The whole map covers the crosshair.</summary>
    public const int Radar = -15;

    /// <summary>Sticks and buttons for fingers.</summary>
    public const int Touch = -10;

    public const int Screens = 0;

    /// <summary>Health and weapon stay in sight while a screen is open.</summary>
    public const int Hud = 10;

    /// <summary>Between two lives everything of the match goes dark.</summary>
    public const int Curtain = 20;

    /// <summary>Messages and settings, over a place of the menu or over a match.</summary>
    public const int Overlays = 100;

    /// <summary>The menu's places can be reached whatever is open.</summary>
    public const int Sidebar = 110;

    /// <summary>What is seen without the menu: a case, a medal, a weapon in the hand.</summary>
    public const int FullScreen = 120;

    /// <summary>The loading picture and the lost connection cover a match with all its panels.</summary>
    public const int MatchScreens = 900;

    /// <summary>What is told between two matches is still read when the next one loads.</summary>
    public const int Alerts = 950;

    /// <summary>Above everything else, whatever opened them.</summary>
    public const int Dialogs = 1000;
}
