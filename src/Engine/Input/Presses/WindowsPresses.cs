using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>Windows keeps for each button whether it was pressed since somebody asked last.</summary>
sealed partial class WindowsPresses : ButtonPresses
{
    const int ButtonsAreSwapped = 23;
    const int PressedMeanwhile = 1;

    /// <summary>In the order of <see cref="MouseButton"/>'s values that follow here.</summary>
    static ReadOnlySpan<int> Codes => [1, 2, 4, 5, 6];

    static ReadOnlySpan<MouseButton> Buttons => [MouseButton.Left, MouseButton.Right, MouseButton.Middle, MouseButton.Side, MouseButton.Extra];

    public override bool TryTake(out MouseButton button)
    {
        for (int i = 0; i < Codes.Length; i++)
        {
            if ((GetAsyncKeyState(Codes[i]) & PressedMeanwhile) == 0)
                continue;
            button = Buttons[i];

            // These are the buttons of the device, not those that the player has made of them.
            if (button is MouseButton.Left or MouseButton.Right && GetSystemMetrics(ButtonsAreSwapped) != 0)
                button = button == MouseButton.Left ? MouseButton.Right : MouseButton.Left;
            return true;
        }

        button = default;
        return false;
    }

    [LibraryImport("user32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial short GetAsyncKeyState(int key);

    [LibraryImport("user32.dll")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int GetSystemMetrics(int index);
}
