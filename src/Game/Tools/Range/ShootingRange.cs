/*
 * Builds a range out of boxes: ground, a back wall, the row of boards and a spawn zone for each
 * team. Build passes every solid piece through Place, which always adds a collider tagged with its
 * surface and adds a mesh only when the range is to be seen. Collider and mesh share one size, so
 * what is drawn matches what bullets can hit. PlaceOf derives a board's position from its index in
 * Boards, so reordering that list moves the boards.
 */
using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// A place to try weapons: a row of boards of every material that bullets tell apart, each as thick as it usually is, and
/// room for targets behind them. Shooters stand at the origin and look ahead.
/// </summary>
public static class ShootingRange
{
    /// <summary>
    /// Distances along Z. The thickest board ends at 10.15 and the target zone begins at 13.5, so
    /// there is free room between them.
    /// </summary>
    public const float BoardsAt = 10;
    public const float TargetsAt = 14;
    /// <summary>
    /// From the middle of one board to the next. Ten boards are centred from x = −7.2 to 7.2, and
    /// Build makes each 0.3 narrower, which leaves a gap.
    /// </summary>
    const float BoardWidth = 1.6f;

    /// <summary>From left to right: material, thickness in metres, colour.</summary>
    public static ImmutableArray<Board> Boards { get; } =
    [
        new(SurfaceType.Glass, 0.01f, 0xBFD8DE),
        new(SurfaceType.Cardboard, 0.02f, 0xC79A63),
        new(SurfaceType.ThinWood, 0.03f, 0xB98A55),
        new(SurfaceType.Wood, 0.1f, 0x9C6B3C),
        new(SurfaceType.Plaster, 0.08f, 0xEDE6D6),
        new(SurfaceType.Tile, 0.05f, 0xC8553D),
        new(SurfaceType.Brick, 0.2f, 0xA5543F),
        new(SurfaceType.ThinMetal, 0.01f, 0x7B8B94),
        new(SurfaceType.Metal, 0.05f, 0x5E6A72),
        new(SurfaceType.Concrete, 0.3f, 0x9EA3A3),
    ];

    /// <summary>The middle of a board, at the height of a standing player's chest.</summary>
    public static Vector3 PlaceOf(SurfaceType surface) =>
        new((Boards.ToList().FindIndex(b => b.Surface == surface) - ((Boards.Length - 1) / 2f)) * BoardWidth, 1.3f, BoardsAt);

    public static void Build(bool visible)
    {
        // The top of the ground is at height 0: its middle is at −1 and it is 2 thick. The wall
        // and the boards are likewise raised by half their height to stand on it.
        Place("Ground", new Vector3(0, -1, 10), new Vector3(80, 2, 80), SurfaceType.Ground, 0xB7BFA6, visible);
        Place("Wall", new Vector3(0, 2, 24), new Vector3(40, 4, 1), SurfaceType.Concrete, 0xD9D2C2, visible);
        foreach (Board board in Boards)
            Place(board.Surface.ToString(), PlaceOf(board.Surface) with { Y = 1.1f }, new Vector3(BoardWidth - 0.3f, 2.2f, board.Thickness), board.Surface, board.Color, visible);
        AddZone(Team.Tr, new Vector3(0, 0.5f, 0), new Vector3(0.1f, 1, 0.1f));
        AddZone(Team.Ct, new Vector3(0, 0.5f, TargetsAt), new Vector3(12, 1, 1));
    }

    /// <summary>
    /// The zone's extent is given as the scale of its object, not as a size of the component.
    /// </summary>
    static void AddZone(Team team, Vector3 position, Vector3 size)
    {
        var zone = new SceneObject($"{team} spawn");
        zone.Transform.Position = position;
        zone.Transform.LocalScale = size;
        zone.Add(new SpawnZone { Team = team });
    }

    static void Place(string name, Vector3 position, Vector3 size, SurfaceType surface, int color, bool visible)
    {
        var item = new SceneObject(name) { Layer = Layers.Bullet };
        item.Transform.Position = position;
        item.Add(new BoxCollider { Size = size, Surface = SurfaceTags.TagOf(surface) });
        if (visible)
            item.Add(new MeshRenderer { Mesh = BoxMesh(name, size), Material = new Material { Tint = Color.Hex(color) } });
    }

    /// <summary>
    /// Each side gets four corners of its own, 24 in all, because corners shared between sides
    /// could not keep a separate normal for each.
    /// </summary>
    static ModelMesh BoxMesh(string name, Vector3 size)
    {
        var positions = new List<Vector3>();
        var normals = new List<Vector3>();
        var indices = new List<ushort>();
        for (int side = 0; side < 6; side++)
        {
            // Sides come in pairs for X, Y and Z, the positive one first: side 3 is axis 1 with
            // the normal (0, −1, 0).
            int axis = side / 2;
            Vector3 normal = default;
            normal[axis] = side % 2 == 0 ? 1 : -1;
            Vector3 right = default;
            right[(axis + 1) % 3] = 1;
            // The cross product flips with the normal, so opposite sides keep the same winding
            // seen from outside, and one index order serves all six.
            Vector3 up = Vector3.Cross(normal, right);
            int first = positions.Count;
            foreach (var (x, y) in ((int, int)[])[(-1, -1), (-1, 1), (1, 1), (1, -1)])
            {
                // The sum has 1 or −1 on every axis, and half the size scales it. For the 40 by 4
                // by 1 wall the first corner is (20, −2, −0.5).
                positions.Add((normal + (right * x) + (up * y)) * size / 2);
                normals.Add(normal);
            }

            // Clockwise in the left-handed view.
            foreach (int corner in (int[])[0, 2, 1, 0, 3, 2])
                indices.Add((ushort)(first + corner));
        }

        return new ModelMesh(name, [.. positions], [.. indices]) { Normals = [.. normals] };
    }

    public sealed record Board(SurfaceType Surface, float Thickness, int Color);
}
