/*
 * Collects raw button presses over a private connection to the X server, so that a tap shorter
 * than a frame still counts. The constructor connects, checks for the input extension and asks for
 * the presses; if a check fails, it asks for nothing and TryTake finds nothing. TryTake works
 * through the connection's queue, one press per call. CatchUp, called before it, waits until the
 * server has delivered what happened earlier, and Dispose closes the connection. A screen of 0
 * turns these three into no-ops.
 */
using System.Runtime.InteropServices;

namespace Quorvane.Engine;

/// <summary>Hears from X of every press. Without its input extension there is nothing to hear.</summary>
sealed unsafe partial class X11Presses : ButtonPresses
{
    const int AllPointers = 1;
    const int GenericEvent = 35;
    const int RawButtonPress = 15;

    /// <summary>A connection of its own: what arrives on the window's belongs to the window library.</summary>
    readonly nint screen;

    public X11Presses()
    {
        screen = XOpenDisplay(null);
        int major = 2, minor = 2;   // earlier ones tell nobody of presses while a window has caught the cursor
        // The order matters: the calls need an open screen, and loading libXi first keeps
        // XIQueryVersion from throwing where that library is missing. XIQueryVersion answers 0 for
        // success.
        if (screen == 0 || XQueryExtension(screen, "XInputExtension", out _, out _, out _) == 0
            || !NativeLibrary.TryLoad("libXi.so.6", out _) || XIQueryVersion(screen, ref major, ref minor) != 0)
            return;
        // One bit for each kind of event: 1 << 15 is 32768, which fits the four bytes announced
        // below.
        int kinds = 1 << RawButtonPress;
        var wanted = new EventMask { Device = AllPointers, Bytes = sizeof(int), Kinds = &kinds };
        _ = XISelectEvents(screen, XDefaultRootWindow(screen), &wanted, 1);
        // Requests wait in a buffer; sending this one now lets presses count from here on, not
        // from the first look.
        _ = XFlush(screen);
    }

    public override bool TryTake(out MouseButton button)
    {
        button = default;
        // XNextEvent blocks on an empty queue, so XPending has to find something first.
        while (screen != 0 && XPending(screen) > 0)
        {
            var next = default(Event);
            _ = XNextEvent(screen, &next);
            // The press itself isn't in the event: XGetEventData has to fetch it, and what it
            // fetched must be freed.
            if (next.Type != GenericEvent || XGetEventData(screen, &next) == 0)
                continue;
            // Read before the data is freed, since Press points into it. Other kinds become 0,
            // which the switch turns into null.
            int number = next.Kind == RawButtonPress ? next.Press->Button : 0;
            XFreeEventData(screen, &next);
            MouseButton? known = number switch
            {
                1 => MouseButton.Left,
                2 => MouseButton.Middle,
                3 => MouseButton.Right,
                8 => MouseButton.Side,
                9 => MouseButton.Extra,
                _ => null,   // the wheel
            };
            // A wheel step doesn't end the search: with 4 and then 1 in the queue, the same call
            // returns Left.
            if (known == null)
                continue;
            button = known.Value;
            return true;
        }

        return false;
    }

    /// <summary>
    /// With discard at 0, the events that arrive meanwhile stay queued for TryTake.
    /// </summary>
    public override void CatchUp()
    {
        // The answer to any question comes after all that happened before it.
        if (screen != 0)
            _ = XSync(screen, discard: 0);
    }

    public override void Dispose()
    {
        if (screen != 0)
            _ = XCloseDisplay(screen);
        base.Dispose();
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XCloseDisplay(nint screen);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XQueryExtension(nint screen, string name, out int opcode, out int firstEvent, out int firstError);

    [LibraryImport("libX11.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial nuint XDefaultRootWindow(nint screen);

    [LibraryImport("libX11.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XFlush(nint screen);

    [LibraryImport("libX11.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XPending(nint screen);

    [LibraryImport("libX11.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XSync(nint screen, int discard);

    [LibraryImport("libX11.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XNextEvent(nint screen, Event* next);

    [LibraryImport("libX11.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XGetEventData(nint screen, Event* next);

    [LibraryImport("libX11.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial void XFreeEventData(nint screen, Event* next);

    [LibraryImport("libXi.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XIQueryVersion(nint screen, ref int major, ref int minor);

    [LibraryImport("libXi.so.6")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int XISelectEvents(nint screen, nuint window, EventMask* masks, int count);

    struct EventMask
    {
        public int Device;
        public int Bytes;
        public int* Kinds;
    }

    /// <summary>As large as any event of X.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct Event
    {
        /// <summary>
        /// The offsets here and in Press follow Xlib's structures where long and pointers take
        /// eight bytes.
        /// </summary>
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(36)]
        public int Kind;

        [FieldOffset(48)]
        public Press* Press;
    }

    [StructLayout(LayoutKind.Explicit)]
    struct Press
    {
        [FieldOffset(56)]
        public int Button;
    }
}
