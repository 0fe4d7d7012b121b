namespace Quorvane.Zandrove;

/// <summary>Names under which scenes are registered.</summary>
public static class SceneNames
{
    /// <summary>The sign-in.</summary>
    public const string Welcome = "Welcome";

    public const string Main = "Main";
    public const string Game = "Game";

    // Screens of the menu. Nothing else may take their names.
    public const string Medals = "Medals";
    public const string Inspect = "Inspect";
    public const string Controls = "Controls";
}
