using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// Where an object is. World values are right immediately after any write, to this object or to one above it.
/// Scales multiply axis by axis; an object that is turned inside an unevenly scaled parent is not sheared.
/// </summary>
public sealed class Transform : EngineObject
{
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Vector3 position;
    Quaternion rotation = Quaternion.Identity;
    Vector3 scale = Vector3.One;
    List<ITransformFollower>? followers;
    bool stale;

    internal Transform(SceneObject owner) => Owner = owner;

    public SceneObject Owner { get; }

    public Transform? Parent => Owner.Parent?.Transform;

    /// <summary>Changes whenever the world pose may have changed. Compare it before copying the pose elsewhere.</summary>
    public int Version { get; private set; }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            MarkStale();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            MarkStale();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            MarkStale();
        }
    }

    /// <summary>Pitch, yaw and roll in degrees, relative to the parent.</summary>
    public Vector3 LocalAngles
    {
        get => Rotations.ToAngles(localRotation);
        set => LocalRotation = Rotations.FromAngles(value);
    }

    public Vector3 Position
    {
        get
        {
            Refresh();
            return position;
        }

        set => LocalPosition = Parent is { } parent ? parent.InversePoint(value) : value;
    }

    public Quaternion Rotation
    {
        get
        {
            Refresh();
            return rotation;
        }

        set => LocalRotation = Parent is { } parent ? Quaternion.Conjugate(parent.Rotation) * value : value;
    }

    /// <summary>Pitch, yaw and roll in degrees, in the world.</summary>
    public Vector3 Angles
    {
        get => Rotations.ToAngles(Rotation);
        set => Rotation = Rotations.FromAngles(value);
    }

    /// <summary>The product of all scales up to the root.</summary>
    public Vector3 Scale
    {
        get
        {
            Refresh();
            return scale;
        }
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>From local to world, for row vectors.</summary>
    public Matrix4x4 Matrix
    {
        get
        {
            Refresh();
            Matrix4x4 matrix = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(rotation);
            matrix.Translation = position;
            return matrix;
        }
    }

    public void SetPose(Vector3 newPosition, Quaternion newRotation)
    {
        if (Parent is { } parent)
        {
            localPosition = parent.InversePoint(newPosition);
            localRotation = Quaternion.Conjugate(parent.Rotation) * newRotation;
        }
        else
        {
            localPosition = newPosition;
            localRotation = newRotation;
        }

        MarkStale();
    }

    public void SetLocalPose(Vector3 newPosition, Quaternion newRotation)
    {
        localPosition = newPosition;
        localRotation = newRotation;
        MarkStale();
    }

    /// <summary>A local point in the world.</summary>
    public Vector3 Point(Vector3 local)
    {
        Refresh();
        return position + Vector3.Transform(local * scale, rotation);
    }

    /// <summary>A point of the world in local values.</summary>
    public Vector3 InversePoint(Vector3 world)
    {
        Refresh();
        Vector3 turned = Vector3.Transform(world - position, Quaternion.Conjugate(rotation));
        return new Vector3(Divide(turned.X, scale.X), Divide(turned.Y, scale.Y), Divide(turned.Z, scale.Z));
    }

    /// <summary>A local direction in the world, its length unchanged.</summary>
    public Vector3 Direction(Vector3 local) => Vector3.Transform(local, Rotation);

    /// <summary>Turns the forward axis towards a point of the world.</summary>
    public void LookAt(Vector3 target) => Rotation = Rotations.Look(target - Position, Vector3.UnitY);

    internal void MarkStale()
    {
        // Below a stale transform everything is stale already.
        if (stale)
            return;
        stale = true;
        Version++;
        TellFollowers();
        foreach (SceneObject child in Owner.Children)
            child.Transform.MarkStale();
    }

    /// <summary>From now on the follower hears of changes to the pose or the layer. It hears of the next one after reading the pose.</summary>
    internal void Follow(ITransformFollower follower) => (followers ??= []).Add(follower);

    internal void Unfollow(ITransformFollower follower) => followers?.Remove(follower);

    internal void TellFollowers()
    {
        if (followers == null)
            return;
        for (int i = 0; i < followers.Count; i++)
            followers[i].OnTransformChanged();
    }

    void Refresh()
    {
        if (!stale)
            return;
        stale = false;
        if (Parent is { } parent)
        {
            position = parent.Point(localPosition);
            rotation = Quaternion.Normalize(parent.rotation * localRotation);
            scale = parent.scale * localScale;
        }
        else
        {
            position = localPosition;
            rotation = localRotation;
            scale = localScale;
        }
    }

    // A flattened axis has no inverse; its points all lie at 0.
    static float Divide(float value, float by) => by == 0 ? 0 : value / by;
}
