/*
 * Holds the interface's icons as path strings in the notation of SVG path data, each turned into
 * an Icon once, when the static properties are initialised. A property goes through one of two
 * private helpers: Line passes the shared pen along with the path, Fill passes the path alone. The
 * gallery's list has no register of its own. It reads the public static properties of type Icon by
 * reflection each time it is enumerated, so a new property appears there by itself, and renaming
 * one changes the name shown.
 */
using System.Reflection;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Look;

/// <summary>The icons, drawn with one pen on a grid of 24 × 24 (y down) with 3 units of air around them.</summary>
public static class Icons
{
    /// <summary>
    /// A stroke lies half on each side of its path, so a line along 4 or 20, as in Back, reaches to
    /// 3 or 21 and leaves the 3 units of air. A wider pen would eat into that margin.
    /// </summary>
    const float Pen = 2;

    // Ways and actions
    public static Icon Close { get; } = Line("M6 6L18 18M18 6L6 18");

    public static Icon Check { get; } = Line("M5 13L10 18L19 7");

    public static Icon Plus { get; } = Line("M12 5V19M5 12H19");

    public static Icon Left { get; } = Line("M14.5 5L8 12L14.5 19");

    public static Icon Right { get; } = Line("M9.5 5L16 12L9.5 19");

    public static Icon Up { get; } = Line("M5 15.5L12 9L19 15.5");

    /// <summary>
    /// Up mirrored at the middle of the grid, each y becoming 24 − y: 15.5 turns into 8.5 and 9
    /// into 15. Left and Right mirror x the same way, so change such pairs together.
    /// </summary>
    public static Icon Down { get; } = Line("M5 8.5L12 15L19 8.5");

    public static Icon Back { get; } = Line("M20 12H4M10 6L4 12L10 18");

    public static Icon Leave { get; } = Line("M10 4H4V20H10M9 12H20M15.5 7.5L20 12L15.5 16.5");

    /// <summary>
    /// The ring is two half circles, from y 4 to 17 and back, because an SVG arc that ends where it
    /// starts draws nothing. The ends lie 13 apart, twice the radius of 6.5; move one and the
    /// radius must follow.
    /// </summary>
    public static Icon Search { get; } = Line("M10.5 4A6.5 6.5 0 1 1 10.5 17A6.5 6.5 0 1 1 10.5 4M15.2 15.2L20 20");

    public static Icon Refresh { get; } = Line("M19 9.5A7.5 7.5 0 1 0 19.5 13M20 4V9.5H14.5");

    public static Icon Edit { get; } = Line("M4 20L5 15.5L16 4.5L19.5 8L8.5 19L4 20M13.5 7L17 10.5");

    public static Icon Trash { get; } = Line("M4 7H20M9 7V4H15V7M6 7L7 20H17L18 7M10.2 11V16M13.8 11V16");

    public static Icon Filter { get; } = Line("M4 6.5H20M7 12H17M10 17.5H14");

    public static Icon Size { get; } = Line("M4 14V20H10M20 10V4H14M4 20L10 14M20 4L14 10");

    public static Icon Play { get; } = Fill("M7 4L20 12L7 20Z");

    public static Icon Pause { get; } = Fill("M6 4H10V20H6ZM14 4H18V20H14Z");

    public static Icon More { get; } = Fill("M5 10A2 2 0 1 1 5 14A2 2 0 1 1 5 10M12 10A2 2 0 1 1 12 14A2 2 0 1 1 12 10M19 10A2 2 0 1 1 19 14A2 2 0 1 1 19 10");

    // Places
    public static Icon Settings { get; } = Line("M4 7H12M18 7H20M15 4.5A2.5 2.5 0 1 1 15 9.5A2.5 2.5 0 1 1 15 4.5M4 17H6M12 17H20M9 14.5A2.5 2.5 0 1 1 9 19.5A2.5 2.5 0 1 1 9 14.5");

    public static Icon Inventory { get; } = Line("M4 8L12 4L20 8V16L12 20L4 16ZM4 8L12 12L20 8M12 12V20");

    /// <summary>
    /// The last piece is a line only 0.1 long, which the pen's width turns into a dot. Info makes
    /// its dot in the same way.
    /// </summary>
    public static Icon Market { get; } = Line("M4 4H11.5L20 12.5L12.5 20L4 11.5ZM8.3 8.2V8.3");

    public static Icon Player { get; } = Line("M12 4A4 4 0 1 1 12 12A4 4 0 1 1 12 4M4.5 20A7.5 5 0 0 1 19.5 20");

    public static Icon Friends { get; } = Line("M9 5A3.5 3.5 0 1 1 9 12A3.5 3.5 0 1 1 9 5M3 19.5A6.2 6.2 0 0 1 15 19.5M15.5 5.3A3.5 3.5 0 0 1 15.5 11.7M18 14.8A6 6 0 0 1 21 19.5");

    public static Icon Message { get; } = Line("M4 5H20V16H11L7 20V16H4Z");

    public static Icon Bell { get; } = Line("M5 17H19L17 14V10A5 5 0 0 0 7 10V14ZM10.5 20H13.5");

    public static Icon Medal { get; } = Line("M12 9.5A5.3 5.3 0 1 1 12 20A5.3 5.3 0 1 1 12 9.5M9.2 9.8L5.5 4H10L12 7.5L14 4H18.5L14.8 9.8");

    public static Icon Star { get; } = Fill("M12 3L14.7 9L21.2 9.7L16.3 14L17.7 20.5L12 17.1L6.3 20.5L7.7 14L2.8 9.7L9.3 9Z");

    public static Icon Globe { get; } = Line("M12 4A8 8 0 1 1 12 20A8 8 0 1 1 12 4M4 12H20M12 4A12 12 0 0 1 12 20M12 4A12 12 0 0 0 12 20");

    public static Icon Map { get; } = Line("M4 6.5L9 4.5L15 6.5L20 4.5V17.5L15 19.5L9 17.5L4 19.5ZM9 4.5V17.5M15 6.5V19.5");

    /// <summary>
    /// Both arcs have sweep flag 0, which bends them into the ticket as notches; with 1 they would
    /// bulge outwards.
    /// </summary>
    public static Icon Ticket { get; } = Line("M4 6.5H20V10A2 2 0 0 0 20 14V17.5H4V14A2 2 0 0 0 4 10ZM14 10V14");

    public static Icon Folder { get; } = Line("M4 5.5H10L12 8H20V19H4Z");

    // The match
    public static Icon Health { get; } = Fill("M9 4H15V9H20V15H15V20H9V15H4V9H9Z");

    public static Icon Armor { get; } = Fill("M12 3L20 6V12C20 16.5 16.8 19.6 12 21.5C7.2 19.6 4 16.5 4 12V6Z");

    /// <summary>Filled, with a spark on its fuse: as a ring with a stroke, it was taken for the sign of men.</summary>
    public static Icon Bomb { get; } = Fill("M11.9 8.7L13.7 6.9L15.1 8.3L17 6.4L18.3 7.7L16.4 9.6L17.6 10.8L15.8 12.6A7.6 7.6 0 1 1 11.9 8.7ZM19.6 0.5L20.9 3.1L23.5 4.4L20.9 5.7L19.6 8.3L18.3 5.7L15.7 4.4L18.3 3.1Z");

    public static Icon Kit { get; } = Line("M7 3.5C6.5 6.5 8 9 10.5 10.5L17.5 20.5M17 3.5C17.5 6.5 16 9 13.5 10.5L6.5 20.5M10.5 10.5L12 9.2L13.5 10.5L12 12.6Z");

    public static Icon Target { get; } = Line("M12 6.5A5.5 5.5 0 1 1 12 17.5A5.5 5.5 0 1 1 12 6.5M12 3V8M12 16V21M3 12H8M16 12H21");

    public static Icon Skull { get; } = Line("M8 16.5C5.5 15.3 4 13.2 4 10.8C4 7 7.5 4 12 4C16.5 4 20 7 20 10.8C20 13.2 18.5 15.3 16 16.5V20H8ZM9 11.2V11.4M15 11.2V11.4M12 17V20");

    /// <summary>
    /// The eyes run against the direction of the head's outline, so they stay open as holes under
    /// the nonzero fill rule as well as under even-odd.
    /// </summary>
    public static Icon Headshot { get; } = Fill("M1 1H8V3.2H3.2V8H1ZM16 1H23V8H20.8V3.2H16ZM1 16H3.2V20.8H8V23H1ZM20.8 16H23V23H16V20.8H20.8ZM8 16.2A6.9 6.9 0 1 1 16 16.2V19.6H8ZM9.3 9.4A1.8 1.8 0 1 0 9.3 13A1.8 1.8 0 1 0 9.3 9.4M14.7 9.4A1.8 1.8 0 1 0 14.7 13A1.8 1.8 0 1 0 14.7 9.4");

    /// <summary>An arrow that leads through <see cref="Bricks"/>.</summary>
    public static Icon Penetration { get; } = Fill("M0 10.8H17V7.2L24 12L17 16.8V13.2H0Z");

    /// <summary>
    /// The rows leave y 9.4 to 14.6 free for the shaft of Penetration, which takes 10.8 to 13.2,
    /// and end at x 16, just before its head begins at 17. Moving either icon's path breaks this
    /// fit.
    /// </summary>
    public static Icon Bricks { get; } = Fill("M4 1H9.4V5.4H4ZM10.6 1H16V5.4H10.6ZM4 6.6H6.4V9.4H4ZM7.6 6.6H13V9.4H7.6ZM14.2 6.6H16V9.4H14.2ZM4 14.6H6.4V17.4H4ZM7.6 14.6H13V17.4H7.6ZM14.2 14.6H16V17.4H14.2ZM4 18.6H9.4V23H4ZM10.6 18.6H16V23H10.6Z");

    public static Icon Clock { get; } = Line("M12 4A8 8 0 1 1 12 20A8 8 0 1 1 12 4M12 7.5V12L15 14");

    public static Icon Flag { get; } = Line("M6 21V4M6 5H18L15.5 9L18 13H6");

    public static Icon Shoot { get; } = Fill("M8.5 21.5H15.5V19.5H8.5ZM8.5 18V10.5C8.5 6.8 10 4 12 2C14 4 15.5 6.8 15.5 10.5V18Z");

    public static Icon Jump { get; } = Line("M6 12.5L12 6.5L18 12.5M6 18.5L12 12.5L18 18.5");

    public static Icon Crouch { get; } = Line("M6 5.5L12 11.5L18 5.5M6 11.5L12 17.5L18 11.5");

    public static Icon Drop { get; } = Line("M12 3.5V13.5M7.5 9.5L12 14L16.5 9.5M4 16.5V20.5H20V16.5");

    public static Icon Table { get; } = Line("M4 5H20M4 10H20M4 15H20M4 20H20M9 5V20");

    // Signs
    public static Icon Warning { get; } = Line("M12 4.5L20.5 19.5H3.5ZM12 10V14M12 16.7V16.8");

    public static Icon Info { get; } = Line("M12 4A8 8 0 1 1 12 20A8 8 0 1 1 12 4M12 11.5V16M12 8V8.1");

    public static Icon Lock { get; } = Line("M5 11H19V20H5ZM8 11V8A4 4 0 0 1 16 8V11");

    public static Icon Key { get; } = Line("M8 8.5A4.5 4.5 0 1 1 8 17.5A4.5 4.5 0 1 1 8 8.5M11.4 10L19.5 4.5M16.5 6.5L19 10M13.6 8.5L15.4 11");

    public static Icon Eye { get; } = Line("M3 12C5.5 7.8 8.5 6 12 6C15.5 6 18.5 7.8 21 12C18.5 16.2 15.5 18 12 18C8.5 18 5.5 16.2 3 12M12 9.5A2.5 2.5 0 1 1 12 14.5A2.5 2.5 0 1 1 12 9.5");

    public static Icon Muted { get; } = Line("M4 9.5V14.5H7.5L12 18.5V5.5L7.5 9.5ZM16 9.5L21 14.5M21 9.5L16 14.5");

    /// <summary>
    /// The holder's arc has radius 6.2 around y 11, so its lowest point is 17.2, where the stand
    /// begins.
    /// </summary>
    public static Icon Microphone { get; } = Line("M12 3.5A2.8 2.8 0 0 1 14.8 6.3V11A2.8 2.8 0 0 1 9.2 11V6.3A2.8 2.8 0 0 1 12 3.5M5.8 11A6.2 6.2 0 0 0 18.2 11M12 17.2V20.5M8.5 20.5H15.5");

    /// <summary>Every icon with its name, for the gallery.</summary>
    public static IEnumerable<(string Name, Icon Icon)> All =>
        from property in typeof(Icons).GetProperties(BindingFlags.Public | BindingFlags.Static)
        where property.PropertyType == typeof(Icon)
        select (property.Name, (Icon)property.GetValue(null)!);

    static Icon Line(string path) => new(path, Pen);

    /// <summary>
    /// The path must enclose an area: without a pen, a bare stroke like those of Plus would show
    /// nothing.
    /// </summary>
    static Icon Fill(string path) => new(path);
}
