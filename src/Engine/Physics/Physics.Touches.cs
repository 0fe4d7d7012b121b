/*
 * Finds which colliders overlap where at least one of the two parts is a trigger, and tells
 * components when a touch begins, lasts and ends. QueueTouches marks a collider as changed;
 * UpdateTouches searches the marked ones and compares the finds with the touches each already has.
 * The searches only fill begun and ended, so no component runs while the tree is being read. Ends
 * are told first, then lasting touches, then new ones.
 */
using Jitter2.Collision;
using Jitter2.Collision.Shapes;

namespace Quorvane.Engine;

/// <summary>
/// Triggers. Only what changed since the last physics step is searched for touches; what lies still costs nothing.
/// </summary>
public sealed partial class Physics
{
    readonly List<Collider> unsearched = [];
    readonly List<IDynamicTreeProxy> near = [];
    readonly List<Touch> touches = [];
    /// <summary>
    /// Found by a search but perhaps not yet told. End reads this list to decide whether an exit is
    /// owed.
    /// </summary>
    readonly List<Touch> begun = [];
    readonly List<Touch> ended = [];

    void QueueTouches(Collider collider)
    {
        if (collider.IsUnsearched)
            return;
        collider.IsUnsearched = true;
        unsearched.Add(collider);
    }

    void UpdateTouches()
    {
        for (int i = 0; i < unsearched.Count; i++)
        {
            Collider collider = unsearched[i];
            collider.IsUnsearched = false;
            if (collider.IsRunning && !collider.IsDestroyed)
                Search(collider);
        }

        // Emptied before any component is called, because a call may queue a collider for the next
        // update. Cleared later, that collider would be lost with its flag still set, and
        // QueueTouches would turn it away from then on.
        unsearched.Clear();

        // A call may end touches, so both lists are walked by index and each touch is asked again.
        for (int i = 0; i < ended.Count; i++)
            End(ended[i]);
        ended.Clear();

        // New touches join the list further down, so a touch gets its enter in one update and its
        // first stay in the next.
        int lasting = touches.Count;
        for (int i = 0; i < lasting; i++)
        {
            if (!touches[i].HasEnded)
                Tell(touches[i], static (component, other) => component.OnTriggerStay(other), nameof(Component.OnTriggerStay));
        }

        // The order of the search depends on the tree's shape; the order of the calls must not.
        begun.Sort(static (a, b) => a.A.Order != b.A.Order ? a.A.Order.CompareTo(b.A.Order) : a.B.Order.CompareTo(b.B.Order));
        for (int i = 0; i < begun.Count; i++)
        {
            if (begun[i].HasEnded)
                continue;
            // Listed before the call: if an enter call ends the touch, End finds it here and sends
            // the exit. A touch that ended before its turn was skipped above and gets neither.
            touches.Add(begun[i]);
            Tell(begun[i], static (component, other) => component.OnTriggerEnter(other), nameof(Component.OnTriggerEnter));
        }

        begun.Clear();
        // End leaves ended touches in this list, since removing them there would shift the indices
        // of the loops above.
        touches.RemoveAll(static touch => touch.HasEnded);
    }

    void Search(Collider collider)
    {
        // Whatever the search doesn't mark again has ended. If CanTouch is false nothing is
        // marked, so all touches of this collider end.
        foreach (Touch touch in collider.Touches)
            touch.IsSeen = false;

        if (collider.CanTouch)
        {
            foreach (ColliderPart part in collider.Parts)
            {
                if (part.SimulatedShape != null)
                {
                    Search(part, part.SimulatedShape);
                }
                else if (part.Holder != null)
                {
                    foreach (RigidBodyShape shape in part.Shapes)
                        Search(part, shape);
                }
            }
        }

        foreach (Touch touch in collider.Touches)
        {
            if (!touch.IsSeen)
                ended.Add(touch);
        }
    }

    void Search(ColliderPart part, RigidBodyShape shape)
    {
        near.Clear();
        tree.Query(near, shape.WorldBoundingBox);
        foreach (IDynamicTreeProxy proxy in near)
        {
            var otherShape = (RigidBodyShape)proxy;
            if (ColliderPart.Of(otherShape) is not { } other || !MayTouch(part, other))
                continue;
            Touch? touch = part.Collider.TouchWith(other.Collider);
            // One overlapping pair of shapes is enough for two colliders, so their other shapes
            // skip the exact test.
            if (touch is { IsSeen: true })
                continue;

            ref readonly var a = ref shape.RigidBody.Data;
            ref readonly var b = ref otherShape.RigidBody.Data;
            if (!NarrowPhase.Overlap(shape, otherShape, a.Orientation, b.Orientation, a.Position, b.Position))
                continue;
            if (touch == null)
            {
                touch = new Touch(part.Collider, other.Collider);
                touch.A.Touches.Add(touch);
                touch.B.Touches.Add(touch);
                begun.Add(touch);
            }

            touch.IsSeen = true;
        }
    }

    /// <summary>
    /// Two colliders without a body both hold null, which must not count as sharing one; hence the
    /// null tests for body and carrier.
    /// </summary>
    bool MayTouch(ColliderPart a, ColliderPart b)
    {
        Collider one = a.Collider;
        Collider two = b.Collider;
        return (a.IsTrigger || b.IsTrigger)
            && one != two
            && (one.Moves || two.Moves)
            && (one.Body == null || one.Body != two.Body)
            && (one.Carrier == null || one.Carrier != two.Carrier)
            && LayersMeet(a.Layer, b.Layer);
    }

    void EndTouches(Collider collider)
    {
        while (collider.Touches.Count > 0)
            End(collider.Touches[^1]);
    }

    void End(Touch touch)
    {
        // When both colliders of a touch were searched, it can stand in ended twice; the second
        // time stops here.
        if (touch.HasEnded)
            return;
        touch.HasEnded = true;
        touch.A.Touches.Remove(touch);
        touch.B.Touches.Remove(touch);

        // A touch that nobody was told of has nothing to end.
        if (!begun.Contains(touch) || touches.Contains(touch))
            Tell(touch, static (component, other) => component.OnTriggerExit(other), nameof(Component.OnTriggerExit));
    }

    static void Tell(Touch touch, Action<Component, Collider> call, string name)
    {
        Tell(touch.A, touch.B, call, name);
        Tell(touch.B, touch.A, call, name);
    }

    /// <summary>Tells the collider's object, and the one whose body carries it.</summary>
    static void Tell<T>(Collider own, T news, Action<Component, T> call, string name)
    {
        Tell(own.Owner, news, call, name);
        if (own.Body is { } body && body.Owner != own.Owner)
            Tell(body.Owner, news, call, name);
    }

    static void Tell<T>(SceneObject owner, T news, Action<Component, T> call, string name)
    {
        for (int i = 0; i < owner.Components.Length; i++)
        {
            Component component = owner.Components[i];
            // Asked just before each call, since the call to an earlier component may have
            // destroyed this one.
            if (!component.WasCreated || component.IsDestroyed)
                continue;
            try
            {
                call(component, news);
            }
            catch (Exception e)
            {
                component.Report(name, e);
            }
        }
    }
}
