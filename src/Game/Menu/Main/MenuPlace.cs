namespace Quorvane.Zandrove.Menu;

/// <summary>From where the menu's world is looked at.</summary>
public enum MenuPlace
{
    Play,
    Searching,

    /// <summary>For screens that leave a strip of the world in sight at their right.</summary>
    Inventory,

    /// <summary>Five soldiers in line.</summary>
    Lobby,
    SignIn,
}
