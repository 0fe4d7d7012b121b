using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quorvane.Engine;

/// <summary>
/// A level at its place, as rays, sweeps and movers search it. It never changes, so all worlds share it: one of its own was a third of what a
/// bot cost in memory.
/// </summary>
sealed class StandingLevel
{
    [SharedByWorlds("Levels never change.")]
    static readonly ConditionalWeakTable<LevelSolids, ConcurrentDictionary<LevelPlace, Lazy<StandingLevel>>> Levels = [];

    /// <summary>Never stepped: it only holds the shapes where they are.</summary>
    readonly Jitter2.World holders = new();

    StandingLevel(LevelSolids solids, LevelPlace place)
    {
        foreach (LevelBox box in solids.Boxes)
            Add(place, box.Center * place.Scale, box.Rotation, box.Layer, box.Surface, new BoxShape(Vector3.Abs(box.Size * place.Scale)));
        foreach (LevelMesh mesh in solids.Meshes)
            Add(place, default, Quaternion.Identity, mesh.Layer, mesh.Surface, [.. TriangleShape.CreateAllShapes(mesh.Mesh.Scaled(place.Scale).Shape)]);

        // Shapes that came in the order of a file make a poor search tree; sorting it once saves a third of each ray.
        Tree.Optimize();
    }

    /// <summary>Any thread may search it.</summary>
    public DynamicTree Tree => holders.DynamicTree;

    /// <summary>Who asks first waits until it is made.</summary>
    public static StandingLevel Of(LevelSolids solids, LevelPlace place) => Levels.GetOrCreateValue(solids)
        .GetOrAdd(place, static (place, solids) => new Lazy<StandingLevel>(() => new StandingLevel(solids, place)), solids).Value;

    void Add(LevelPlace place, Vector3 offset, Quaternion turn, int? layer, string surface, params RigidBodyShape[] shapes)
    {
        Body holder = holders.CreateRigidBody();
        holder.MotionType = MotionType.Static;
        holder.Tag = new ColliderPart(null, shapes) { Layer = layer ?? place.Layer, Surface = surface, Level = this, Holder = holder };
        holder.Data.Orientation = place.Rotation * turn;
        holder.Position = place.Position + Vector3.Transform(offset, place.Rotation);
        holder.AddShapes(shapes, MassInertiaUpdateMode.Preserve);
    }
}
