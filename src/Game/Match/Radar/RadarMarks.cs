using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>The marks on radar and map. They take the colour of a side, and a dark rim keeps them apart from the town and from each other.</summary>
public static class RadarMarks
{
    const float Rim = 2.4f;

    const string Box = "M5 3H19A2 2 0 0 1 21 5V19A2 2 0 0 1 19 21H5A2 2 0 0 1 3 19V5A2 2 0 0 1 5 3Z", Disc = "M12 2.4A9.6 9.6 0 1 1 12 21.6A9.6 9.6 0 1 1 12 2.4Z";

    /// <summary>The player whose map it is, and where they look: as another drop among drops, they had to search for themselves.</summary>
    public static Sprite Own { get; } = Solid("M12 2.6L20.4 21L12 16.6L3.6 21Z");

    public static Sprite Friend { get; } = Solid("M12 3L15.4 8.2A6.6 6.6 0 1 1 8.6 8.2Z");

    public static Sprite Enemy { get; } = Solid("M12 3.4L20.6 12L12 20.6L3.4 12Z");

    /// <summary>Points up, to somebody who is farther away than the rim.</summary>
    public static Sprite Far { get; } = Solid("M12 4.5L20.5 18H3.5Z");

    public static Sprite Fallen { get; } = Drawn("M6 6L18 18M18 6L6 18", 3.4f);

    public static Sprite SiteA { get; } = Sign(Box, "M7.5 17.8L12 6.2L16.5 17.8M9.2 14H14.8", 2.6f);

    public static Sprite SiteB { get; } = Sign(Box, "M8.6 6.2V17.8H13A3 3 0 0 0 13 11.7H8.6M12.4 11.7A2.75 2.75 0 0 0 12.4 6.2H8.6", 2.6f);

    public static Sprite Bomb { get; } = Sign(Disc, "M11.84 9.99L12.99 8.84L13.88 9.73L15.1 8.52L15.93 9.35L14.72 10.56L15.48 11.33L14.33 12.48A4.86 4.86 0 1 1 11.84 9.99ZM16.76 4.74L17.6 6.4L19.26 7.24L17.6 8.07L16.76 9.73L15.93 8.07L14.27 7.24L15.93 6.4Z", 0);

    static LayeredIcon Solid(string path) => new((new Icon(path, 2 * Rim), Colors.Night), (new Icon(path), null));

    static LayeredIcon Drawn(string path, float pen) => new((new Icon(path, pen + (2 * Rim)), Colors.Night), (new Icon(path, pen), null));

    /// <param name="pen">0 fills the path.</param>
    static LayeredIcon Sign(string ground, string path, float pen) =>
        new((new Icon(ground, 2 * Rim), Colors.Night), (new Icon(ground), null), (new Icon(path, pen), Colors.Night));
}
