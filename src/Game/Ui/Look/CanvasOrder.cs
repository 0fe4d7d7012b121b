namespace Quorvane.Zandrove.Look;

/// <summary>Which canvas lies above which.</summary>
public static class CanvasOrder
{
    public const int Screens = 0;

    /// <summary>Above everything else, whatever opened them.</summary>
    public const int Dialogs = 1000;
}
