using System.Numerics;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Body = Jitter2.Dynamics.RigidBody;

namespace Quorvane.Engine;

/// <summary>Bodies that the simulation moves.</summary>
public sealed partial class Physics
{
    readonly List<RigidBody> bodies = [];
    readonly List<Contact> contacts = [];
    readonly List<Contact> contactsToTell = [];
    int simulatedBodies;
    int sortedHierarchy = -1;

    /// <summary>True while results of the simulation reach the objects: bodies below them must not take that for a teleport.</summary>
    internal bool IsMovingObjects { get; private set; }

    internal Body Add(RigidBody body)
    {
        bodies.Add(body);
        sortedHierarchy = -1;
        Body simulated = simulation.CreateRigidBody();
        simulated.MotionType = MotionType.Static;
        simulated.Tag = body;
        return simulated;
    }

    internal void Remove(RigidBody body, Body simulated)
    {
        bodies.Remove(body);
        simulation.Remove(simulated);
    }

    internal void CountSimulated(int change) => simulatedBodies += change;

    void Simulate(float seconds)
    {
        foreach (RigidBody body in bodies)
            body.BeginStep();
        CopyWhatIsNear(seconds);
        simulation.Step(seconds, multiThread: false);
    }

    /// <summary>Brings the objects to where their bodies went, those above before those below them.</summary>
    void MoveObjects(float frameTime)
    {
        if (simulatedBodies == 0)
            return;
        TakeChanges();
        if (sortedHierarchy != world.HierarchyVersion)
        {
            sortedHierarchy = world.HierarchyVersion;
            bodies.Sort(static (a, b) =>
            {
                int difference = DepthOf(a.Owner).CompareTo(DepthOf(b.Owner));
                return difference != 0 ? difference : a.Order.CompareTo(b.Order);
            });
        }

        IsMovingObjects = true;
        foreach (RigidBody body in bodies)
            body.MoveObject(world.StepProgress);
        IsMovingObjects = false;
    }

    static int DepthOf(SceneObject item)
    {
        int depth = 0;
        for (SceneObject? above = item.Parent; above != null; above = above.Parent)
            depth++;
        return depth;
    }

    /// <summary>
    /// Takes a note of a new contact. It is told after the step, when its receivers may change or destroy what they like.
    /// </summary>
    internal void NoteContact(RigidBody body, Arbiter arbiter)
    {
        Body own = body.Simulated!;
        bool isFirst = arbiter.Body1 == own;
        Body other = isFirst ? arbiter.Body2 : arbiter.Body1;
        ref ContactData data = ref arbiter.Handle.Data;
        ColliderPart? ownPart = PartIn(own, data.Key);
        ColliderPart? otherPart = other.Tag as ColliderPart ?? PartIn(other, data.Key);
        if (ownPart?.Collider is not { } ownCollider || otherPart?.Collider is not { } otherCollider)
            return;

        Vector3 point = arbiter.Body1.Position + data.Contact0.RelativePosition1;
        Vector3 speed = VelocityAt(other, point) - VelocityAt(own, point);
        Note(new Contact(ownCollider, otherCollider, point, speed));

        // A body on the other side gets a notice of its own.
        if (other.MotionType != MotionType.Dynamic)
            Note(new Contact(otherCollider, ownCollider, point, -speed));
    }

    void Note(in Contact contact)
    {
        // One for each pair is enough, however many tiles or triangles lie under a body.
        foreach (Contact known in contacts)
        {
            if (known.Own == contact.Own && known.Other == contact.Other)
                return;
        }

        contacts.Add(contact);
    }

    void TellContacts()
    {
        if (contacts.Count == 0)
            return;
        contactsToTell.AddRange(contacts);
        contacts.Clear();
        foreach (Contact contact in contactsToTell)
        {
            if (contact.Own.Exists() && contact.Own.IsRunning)
                Tell(contact.Own, contact, static (component, news) => component.OnContact(news), nameof(Component.OnContact));
        }

        contactsToTell.Clear();
    }

    static ColliderPart? PartIn(Body body, in ArbiterKey key)
    {
        foreach (RigidBodyShape shape in body.Shapes)
        {
            if (shape.ShapeId == key.Key1 || shape.ShapeId == key.Key2)
                return ColliderPart.Of(shape);
        }

        return null;
    }

    // Looking ahead for fast bodies slows them down before the notice comes, so the speeds from before the step count.
    static Vector3 VelocityAt(Body body, Vector3 point) => body.Tag is RigidBody { IsSimulated: true } moving
        ? moving.VelocityBeforeStep + Vector3.Cross(moving.SpinBeforeStep, point - (Vector3)body.Position)
        : default;
}
