using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>One streak: it leaves the muzzle, flies to where the bullet ended, and goes in there until its tail has come, too.</summary>
public sealed class BulletTracer : Component
{
    /// <summary>Metres. What passes nearer to the eye gets thinner, so that a streak never becomes a beam.</summary>
    const float FullWidthFrom = 4;

    const float LeastWidth = 0.3f;

    /// <summary>Metres. Bullets that hit the player end so far before their eyes: one would look along a cable.</summary>
    const float EndsBeforeEyes = 1.5f;

    /// <summary>Metres. And they seem to pass beside the head: the way to the chest is a line down the whole picture.</summary>
    const float BesideHead = 0.35f;

    /// <summary>Metres. Farther away it looks no thinner, or nobody would see who shoots there.</summary>
    const float NoThinnerFrom = 7;

    /// <summary>Degrees. With less, as through a telescope, one's own streak is thinner: it begins right below whom one aims at.</summary>
    const float UsualFieldOfView = 60;

    MeshRenderer meshRenderer = null!;
    Vector3 origin;
    Vector3 direction;
    Vector3 end;
    float maxDistance;
    float flown;
    float speed;
    float width;
    float length;
    TracerView view = null!;
    bool isThirdPerson;

    public bool IsActive { get; private set; }

    /// <summary>It is the player's own, and its tail has not come out yet.</summary>
    public bool IsLeavingOwnMuzzle => IsActive && !isThirdPerson && flown < length;

    public override void OnCreated() => meshRenderer = Owner.Get<MeshRenderer>()!;

    public void Launch(Vector3 start, Vector3 end, BulletTraceEffectParams parameters, TracerClassParams factors, ModelMesh needle, bool isThirdPerson, bool collimatorView, float thinness)
    {
        this.isThirdPerson = isThirdPerson;
        meshRenderer.Mesh = needle;
        view = isThirdPerson ? parameters.ThirdPerson : parameters.FirstPerson;
        TracerClassParams? sight = collimatorView && !isThirdPerson ? parameters.Collimator : null;
        speed = view.Speed * factors.Speed * (sight?.Speed ?? 1);
        width = view.Width * factors.Width * (sight?.Width ?? 1) * thinness;
        if (!isThirdPerson && MainCamera.Exists)
            width *= WidthOf(MainCamera.Instance.Require<Camera>().FieldOfView) / WidthOf(UsualFieldOfView);
        length = view.Length * factors.Length * (sight?.Length ?? 1);
        float offset = view.Offset * factors.Offset;
        bool hitsEyes = isThirdPerson && MainCamera.Exists && Vector3.Distance(end, MainCamera.Instance.CachedTransform.Position) < EndsBeforeEyes;
        if (hitsEyes)
            end = PassHead(start, end, MainCamera.Instance.CachedTransform.Position);
        (origin, this.end) = (start, end);
        maxDistance = Vector3.Distance(start, end);
        IsActive = maxDistance > 0 && offset <= maxDistance;   // a shot without length has no direction
        meshRenderer.Enabled = IsActive;
        if (!IsActive)
            return;
        direction = (end - start) / maxDistance;
        if (hitsEyes)
            maxDistance = Math.Max(0, maxDistance - EndsBeforeEyes);
        flown = offset;
        Transform.Rotation = Rotations.Look(direction, Vector3.UnitY);
        Stretch();
    }

    public void BeginAt(Vector3 start)
    {
        float distance = Vector3.Distance(start, end);
        if (distance < 0.01f)
            return;
        (origin, maxDistance, direction) = (start, distance, (end - start) / distance);
        Transform.Rotation = Rotations.Look(direction, Vector3.UnitY);
        Stretch();
    }

    public void Advance(float seconds)
    {
        flown += speed * seconds / 2;
        Stretch();
    }

    public void Hide()
    {
        IsActive = false;
        meshRenderer.Enabled = false;
    }

    void Stretch()
    {
        float way = flown / 100;
        float head = Math.Min(flown, maxDistance);
        float tail = Math.Max(0, flown - (length * view.LengthByWay.Evaluate(way)));
        float shownLength = head - tail;
        if (shownLength <= 0)
        {
            Hide();
            return;
        }

        Transform.Position = origin + (direction * head);
        float shownWidth = width * view.WidthByWay.Evaluate(way);
        if (isThirdPerson && MainCamera.Exists)
        {
            float distance = DistanceTo(MainCamera.Instance.CachedTransform.Position, shownLength);
            shownWidth *= Math.Clamp(distance / FullWidthFrom, LeastWidth, Math.Max(1, distance / NoThinnerFrom));
        }

        Transform.LocalScale = new Vector3(shownWidth, shownWidth, shownLength);
    }

    static Vector3 PassHead(Vector3 start, Vector3 end, Vector3 eye)
    {
        Vector3 way = eye - start, right = new(way.Z, 0, -way.X);
        float length = right.Length();
        return length < 0.01f ? end : eye + (right / length * MathF.CopySign(BesideHead, Vector3.Dot(end - eye, right)));
    }

    static float WidthOf(float fieldOfView) => MathF.Tan(float.DegreesToRadians(fieldOfView / 2));

    float DistanceTo(Vector3 eye, float tail)
    {
        Vector3 away = eye - Transform.Position;
        float along = Math.Clamp(Vector3.Dot(away, Transform.Forward), -tail, 0);
        return (away - (Transform.Forward * along)).Length();
    }
}
