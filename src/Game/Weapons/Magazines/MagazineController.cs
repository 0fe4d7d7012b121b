using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>An empty magazine: it moves with the hand that holds it, and falls when that lets go.</summary>
public sealed class MagazineController : Component
{
    /// <summary>How much of the hand's speed it takes along.</summary>
    const float KeptSpeed = 1 / 3f;

    /// <summary>It turns over as it falls. Radians a second.</summary>
    const float Spin = 7;

    /// <summary>So long the view of the arms still shows it, as it fell out of them; from then on it lies in the world. Seconds.</summary>
    const float InView = 0.4f;

    Vector3 velocity;
    Vector3 lastPosition;
    double throwTime;

    public MagazineState State { get; private set; }

    /// <summary>Where it lies in the hand.</summary>
    public PoseRecord Offset { get; init; }

    /// <summary>Seconds that it lies about.</summary>
    public required float Lifetime { get; init; }

    /// <summary>What is seen of it once it is thrown; in the hand, the weapon's own part is.</summary>
    public required SceneObject View { get; init; }

    /// <summary>One that looks like a weapon's magazine, with which it moves until it is thrown.</summary>
    public static MagazineController Take(SceneObject part, int layer)
    {
        ArgumentNullException.ThrowIfNull(part);
        const float lifetime = 5;
        MeshRenderer seen = part.Get<MeshRenderer>() ?? throw new InvalidOperationException($"{part} has no mesh.");
        var item = new SceneObject("Magazine") { Layer = Layers.DroppedWeapon };
        var view = new SceneObject("View", item, active: false) { Layer = layer };
        view.Add(new MeshRenderer { Mesh = seen.Mesh, Material = seen.Material });
        Bounds bounds = seen.Mesh!.Bounds;
        item.Add(new BoxCollider { Center = bounds.Centre, Size = bounds.Size, Enabled = false });
        MagazineController magazine = item.Add(new MagazineController { Lifetime = lifetime, View = view });
        magazine.Attach(part.Transform);
        return magazine;
    }

    public void Attach(Transform parent)
    {
        ArgumentNullException.ThrowIfNull(parent);
        State = MagazineState.Attached;
        Owner.SetParent(parent.Owner);
        Transform.SetLocalPose(Offset.Position, Rotations.FromAngles(Offset.Angles));
        Owner.Active = true;
        lastPosition = Transform.Position;
    }

    public void Throw()
    {
        throwTime = World.Clock.Time;
        Owner.SetParent(null);
        Owner.Add(new RigidBody { Velocity = velocity * KeptSpeed, AngularVelocity = new Vector3(Spin, 0, 0) });
        this.GetRequiredComponent<BoxCollider>().Enabled = true;
        View.Active = true;
        State = MagazineState.Thrown;
    }

    public override void Update(float seconds)
    {
        if (State == MagazineState.Attached)
        {
            Vector3 position = Transform.Position;
            if (seconds > 0)
                velocity = Vector3.Lerp(velocity, (position - lastPosition) / seconds, Math.Min(2 * seconds, 1));
            lastPosition = position;
        }
        else if (State == MagazineState.Thrown)
        {
            double elapsed = World.Clock.Time - throwTime;
            if (elapsed > InView)
                View.Layer = Layers.Default;
            if (elapsed > Lifetime)
                World.Destroy(Owner);
        }
    }
}
