using Quorvane.Engine;

namespace Quorvane.Zandrove.Controls;

/// <summary>
/// What must be seen in the very moment in which something happens. Other pictures are read when they are first seen, and come a few frames
/// late: the first look through a telescope had no edge, and the first hit no direction.
/// </summary>
static class HudPictures
{
    public static Texture Telescope => Load("scope");

    public static Texture SightPoint => Load("sight_dot");

    public static Texture HitDirection => Load("hit_direction");

    public static Texture Shooter => Load("shooter");

    public static IEnumerable<Texture> All => [Telescope, SightPoint, HitDirection, Shooter];

    static Texture Load(string name) => Assets.Load<Texture>($"pictures/interface/{name}.png");
}
