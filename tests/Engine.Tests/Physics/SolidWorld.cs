/*
 * Gives the physics tests a world to fill with boxes and meshes and to step by hand. Objects made
 * with new SceneObject join this world without being handed to it, so a test creates the
 * SolidWorld first. Solids makes the box mesh for the mesh helper and for tests that need bare
 * corners.
 */
using System.Numerics;

namespace Quorvane.Engine.Tests;

/// <summary>A world that a test builds out of solid things and steps by hand.</summary>
sealed class SolidWorld(float frameTime = 1f / 60f) : IDisposable
{
    readonly TestWorld test = new();

    public World World => test.World;

    public float FrameTime => frameTime;

    public BoxCollider Box(Vector3 center, Vector3 size, Quaternion? rotation = null, int layer = 0, string name = "box")
    {
        var box = new SceneObject(name) { Layer = layer };
        box.Transform.SetPose(center, rotation ?? Quaternion.Identity);
        return box.Add(new BoxCollider { Size = size });
    }

    /// <summary>The same box as a closed mesh.</summary>
    public LevelCollider Mesh(Vector3 center, Vector3 size, Quaternion? rotation = null)
    {
        var mesh = new SceneObject("mesh");
        mesh.Transform.SetPose(center, rotation ?? Quaternion.Identity);
        return mesh.Add(new LevelCollider { Solids = new LevelSolids([], [new LevelMesh(Solids.Box(size), "stone")]) });
    }

    public void Run(double seconds)
    {
        // Rounds to whole frames, because 2 / 60.0 divided by the float frame time is a hair under
        // 2 and would be cut to 1.
        for (int frames = (int)Math.Round(seconds / FrameTime); frames > 0; frames--)
            World.Step(FrameTime);
    }

    public void Dispose() => test.Dispose();
}

static class Solids
{
    /// <summary>
    /// Two triangles per side, as indices into the corners of Box. Their order makes the normals
    /// point outwards, so the two have to change together.
    /// </summary>
    public static readonly int[] BoxTriangles =
    [
        0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 1, 5, 0, 5, 4,
        2, 6, 7, 2, 7, 3, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5,
    ];

    public static CollisionMesh Box(Vector3 size)
    {
        var corners = new Vector3[8];
        // The bits of the index choose the side in X, Y and Z: corner 5, binary 101, is at +X, -Y,
        // +Z.
        for (int i = 0; i < 8; i++)
            corners[i] = new Vector3((i & 1) - 0.5f, ((i >> 1) & 1) - 0.5f, ((i >> 2) & 1) - 0.5f) * size;
        return new CollisionMesh(corners, BoxTriangles);
    }
}
