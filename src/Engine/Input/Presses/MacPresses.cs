/*
 * Turns the system's running press counters into single presses: the constructor notes where each
 * counter stands, and TryTake reports a kind whose counter has changed since, then notes the new
 * value.
 */
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>macOS counts the presses of each kind of button.</summary>
sealed partial class MacPresses : ButtonPresses
{
    const string Library = "/System/Library/Frameworks/ApplicationServices.framework/ApplicationServices";
    const int WholeSession = 0;

    readonly uint[] known = new uint[Kinds.Length];

    public MacPresses()
    {
        for (int i = 0; i < Kinds.Length; i++)
            known[i] = CGEventSourceCounterForEventType(WholeSession, Kinds[i]);
    }

    /// <summary>The numbers of the system's events; all other buttons share one.</summary>
    static ReadOnlySpan<uint> Kinds => [1, 3, 25];

    /// <summary>
    /// Matches Kinds by index, so both lists must change together.
    /// </summary>
    static ReadOnlySpan<MouseButton> Buttons => [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    public override bool TryTake(out MouseButton button)
    {
        for (int i = 0; i < Kinds.Length; i++)
        {
            uint count = CGEventSourceCounterForEventType(WholeSession, Kinds[i]);
            if (count == known[i])
                continue;
            // Several presses of one kind between two looks become one: from 7 to 9 gives a single
            // press, and the next call moves on.
            known[i] = count;
            button = Buttons[i];
            return true;
        }

        button = default;
        return false;
    }

    [LibraryImport(Library)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial uint CGEventSourceCounterForEventType(int state, uint kind);
}
