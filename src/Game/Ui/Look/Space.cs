namespace Quorvane.Zandrove.Look;

/// <summary>Distances in canvas units. Things that belong together stand closer than things that don't.</summary>
public static class Space
{
    public const float Hair = 2;
    public const float Tight = 4;
    public const float Small = 8;
    public const float Medium = 12;
    public const float Large = 16;
    public const float Wide = 24;

    /// <summary>From the edge of the screen.</summary>
    public const float Screen = 24;

    /// <summary>Where the menu's screens begin, from the left: the sidebar ends before.</summary>
    public const float MenuLeft = 112;

    /// <summary>Where they begin below their tabs.</summary>
    public const float MenuTop = 76;

    /// <summary>Width of a screen that leaves the player's soldier in sight.</summary>
    public const float MenuColumn = 808;

    /// <summary>Height of buttons, fields and rows that are clicked or touched.</summary>
    public const float Control = 40;
}
