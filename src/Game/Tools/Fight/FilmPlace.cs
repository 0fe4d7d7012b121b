using System.Numerics;

namespace Quorvane.Zandrove.Tools;

/// <summary>Where any fight can be filmed: some ten metres of free, even ground before a wall, all of it in the sun or in the shade.</summary>
[DataIn(Path, ByName = true)]
public sealed record FilmPlace
{
    public const string Path = "data/film-places.json";

    public required string Level { get; init; }

    /// <summary>On the ground, at the viewer's feet.</summary>
    public required Vector3 Position { get; init; }

    /// <summary>Towards the wall.</summary>
    public required float Yaw { get; init; }
}
