/*
 * Keeps the list of overlapping collider pairs in which a trigger takes part, and tells the
 * components on both sides of enter, stay and exit. Step runs UpdateOverlaps after changes are
 * taken over and bodies have moved, so the searches see the new places. Colliders queued by
 * QueueOverlaps are searched first, which only collects what began and ended; the calls follow.
 * Each overlap remembers which side has heard of its beginning, so that End sends an exit to just
 * those sides.
 */
using Jitter2.Collision;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>
/// Triggers. Only what changed since the last physics step is searched for overlaps; what lies still costs nothing.
/// </summary>
public sealed partial class Physics
{
    readonly List<Collider> unsearched = [];
    readonly List<IDynamicTreeProxy> near = [];
    readonly List<Overlap> overlaps = [];
    readonly List<Overlap> begun = [];
    readonly List<Overlap> ended = [];

    /// <summary>The layers on which there has been a trigger.</summary>
    int triggerLayers;

    void QueueOverlaps(Collider collider)
    {
        if (collider.IsUnsearched)
            return;
        collider.IsUnsearched = true;
        unsearched.Add(collider);
    }

    void UpdateOverlaps()
    {
        for (int i = 0; i < unsearched.Count; i++)
        {
            Collider collider = unsearched[i];
            collider.IsUnsearched = false;
            if (collider.IsRunning && !collider.IsDestroyed)
                Search(collider);
        }

        // Must come before the calls below: what they queue belongs to the next update, and
        // clearing it afterwards would leave its IsUnsearched flag set for good.
        unsearched.Clear();

        // A call may end overlaps, so both lists are walked by index and each overlap is asked again.
        for (int i = 0; i < ended.Count; i++)
            End(ended[i]);
        ended.Clear();

        int lasting = overlaps.Count;
        for (int i = 0; i < lasting; i++)
        {
            Overlap overlap = overlaps[i];
            if (!overlap.HasEnded)
                Tell(overlap.A, overlap.B, static (component, other) => component.OnTriggerStay(other), nameof(Component.OnTriggerStay));
            // Asked again between the two sides, because the call to A's components may have ended
            // the overlap.
            if (!overlap.HasEnded)
                Tell(overlap.B, overlap.A, static (component, other) => component.OnTriggerStay(other), nameof(Component.OnTriggerStay));
        }

        // The order of the search depends on the tree's shape; the order of the calls must not.
        begun.Sort(static (a, b) => a.A.Order != b.A.Order ? a.A.Order.CompareTo(b.A.Order) : a.B.Order.CompareTo(b.B.Order));
        for (int i = 0; i < begun.Count; i++)
        {
            Overlap overlap = begun[i];
            // Added even if it has already ended; then neither side hears of it, and RemoveAll
            // below takes it out.
            overlaps.Add(overlap);
            if (!overlap.HasEnded)
            {
                // Set before the call, so that an overlap ended from within it still gives A its
                // exit. In that case B is passed over below, IsKnownToB stays false, and B hears
                // neither enter nor exit.
                overlap.IsKnownToA = true;
                Tell(overlap.A, overlap.B, static (component, other) => component.OnTriggerEnter(other), nameof(Component.OnTriggerEnter));
            }

            if (!overlap.HasEnded)
            {
                overlap.IsKnownToB = true;
                Tell(overlap.B, overlap.A, static (component, other) => component.OnTriggerEnter(other), nameof(Component.OnTriggerEnter));
            }
        }

        begun.Clear();
        overlaps.RemoveAll(static overlap => overlap.HasEnded);
    }

    void Search(Collider collider)
    {
        foreach (Overlap overlap in collider.Overlaps)
            overlap.IsSeen = false;

        if (collider.CanOverlap)
        {
            // Parts that can't meet a trigger are passed over without a query. If the only trigger
            // noted is on layer 3, triggerLayers is 8, and an ordinary part is searched only if
            // its layer's mask has bit 3 set.
            foreach (ColliderPart part in collider.Parts)
            {
                // Each limb of a fallen body comes here in every step, and no trigger notices the dead.
                if (!part.IsTrigger && (triggerLayers & LayersMeeting(part.Layer)) == 0)
                    continue;
                if (part.SimulatedShape != null)
                {
                    Search(collider, part, part.SimulatedShape);
                }
                else if (part.Holder != null)
                {
                    foreach (RigidBodyShape shape in part.Shapes)
                        Search(collider, part, shape);
                }
            }
        }

        foreach (Overlap overlap in collider.Overlaps)
        {
            if (!overlap.IsSeen)
                ended.Add(overlap);
        }
    }

    void Search(Collider collider, ColliderPart part, RigidBodyShape shape)
    {
        near.Clear();
        if (part.IsTrigger && collider.Moves)
            FindNear(shape.WorldBoundingBox, near);
        else
            tree.Query(near, shape.WorldBoundingBox);   // nothing else notices a level
        foreach (IDynamicTreeProxy proxy in near)
        {
            var otherShape = (RigidBodyShape)proxy;
            if (ColliderPart.Of(otherShape) is not { } otherPart)
                continue;
            Collider other = ColliderOf(otherPart);
            if (!(part.IsTrigger || otherPart.IsTrigger) || !LayersMeet(part.Layer, otherPart.Layer) || !MayOverlap(collider, other))
                continue;
            Overlap? overlap = collider.OverlapWith(other);
            // Already confirmed through another pair of shapes in this search, so the exact test
            // is spared.
            if (overlap is { IsSeen: true })
                continue;

            ref readonly var a = ref shape.RigidBody.Data;
            ref readonly var b = ref otherShape.RigidBody.Data;
            if (!NarrowPhase.Overlap(shape, otherShape, a.Orientation, b.Orientation, a.Position, b.Position))
                continue;
            if (overlap == null)
            {
                overlap = new Overlap(collider, other);
                // Both colliders hold the same overlap, so a search from either side can confirm
                // it or end it.
                overlap.A.Overlaps.Add(overlap);
                overlap.B.Overlaps.Add(overlap);
                begun.Add(overlap);
            }

            overlap.IsSeen = true;
        }
    }

    /// <summary>
    /// Bits are only added here: a layer stays marked when its trigger goes, which costs needless
    /// searches but misses no overlap. A trigger that isn't noted can be missed by ordinary parts
    /// that move into it.
    /// </summary>
    void NoteTriggers(Collider collider)
    {
        foreach (ColliderPart part in collider.Parts)
        {
            if (part.IsTrigger)
                triggerLayers |= 1 << part.Layer;
        }
    }

    /// <summary>
    /// At least one of the two must move, and parts of the same body or carrier don't notice each
    /// other. Null means no body or carrier, so two nulls don't rule a pair out.
    /// </summary>
    static bool MayOverlap(Collider one, Collider two) =>
        one != two
        && (one.Moves || two.Moves)
        && (one.Body == null || one.Body != two.Body)
        && (one.Carrier == null || one.Carrier != two.Carrier);

    void EndOverlaps(Collider collider)
    {
        // End takes the overlap out of this list before it tells anyone, so the loop advances even
        // if an exit call ends further overlaps.
        while (collider.Overlaps.Count > 0)
            End(collider.Overlaps[^1]);
    }

    void End(Overlap overlap)
    {
        if (overlap.HasEnded)
            return;
        // Set first, so that an exit call that comes back here for the same overlap returns at
        // once.
        overlap.HasEnded = true;
        overlap.A.Overlaps.Remove(overlap);
        overlap.B.Overlaps.Remove(overlap);
        if (overlap.IsKnownToA)
            Tell(overlap.A, overlap.B, static (component, other) => component.OnTriggerExit(other), nameof(Component.OnTriggerExit));
        if (overlap.IsKnownToB)
            Tell(overlap.B, overlap.A, static (component, other) => component.OnTriggerExit(other), nameof(Component.OnTriggerExit));
    }

    /// <summary>Tells the collider's object, and the one whose body carries it.</summary>
    static void Tell<T>(Collider own, T news, Action<Component, T> call, string name)
    {
        // A collider on an object below its body is reported to both objects; if they are the
        // same, its components hear it once.
        Tell(own.Owner, news, call, name);
        if (own.Body is { } body && body.Owner != own.Owner)
            Tell(body.Owner, news, call, name);
    }

    static void Tell<T>(SceneObject owner, T news, Action<Component, T> call, string name)
    {
        for (int i = 0; i < owner.Components.Length; i++)
        {
            Component component = owner.Components[i];
            if (!component.WasCreated || component.IsDestroyed)
                continue;
            try
            {
                call(component, news);
            }
            catch (Exception e)
            {
                // A failing component is reported under the name of the call, and the remaining
                // components are still told.
                component.Report(name, e);
            }
        }
    }
}
