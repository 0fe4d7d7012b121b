using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>One streak: it leaves the muzzle, flies to where the bullet ended, and goes in there until its tail has come, too.</summary>
public sealed class BulletTracer : Component
{
    /// <summary>
    /// Metres. From any distance, the streaks of others look as wide as from here: what passes near the eye never becomes a beam, and what
    /// is shot far away is no hair.
    /// </summary>
    const float FullWidthAt = 7;

    /// <summary>Right before the eye, it would vanish.</summary>
    const float LeastWidth = 0.2f;

    /// <summary>Length against width. What is left of a streak that goes in would be a fat wedge.</summary>
    const float LeastSlenderness = 8;

    /// <summary>Metres. Bullets that hit the player end so far before their eyes: one would look along a cable.</summary>
    const float EndsBeforeEyes = 1.5f;

    /// <summary>Metres. And they seem to pass beside the head: the way to the chest is a line down the whole picture.</summary>
    const float BesideHead = 0.35f;

    /// <summary>Degrees. With less, as through a telescope, one's own streak is thinner: it begins right below whom one aims at.</summary>
    const float UsualFieldOfView = 60;

    /// <summary>As a part of the picture's height: one's own streak ends so far before the place that was hit. There are the crosshair and the enemy.</summary>
    const float EndsBeforeAim = 0.035f;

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
        float distance = Vector3.Distance(start, end);
        IsActive = distance > 0 && offset <= distance;   // a shot without length has no direction
        meshRenderer.Enabled = IsActive;
        if (!IsActive)
            return;
        this.end = end;
        flown = offset;
        Begin(start, distance, hitsEyes ? EndsBeforeEyes : 0);
    }

    public void BeginAt(Vector3 start)
    {
        float distance = Vector3.Distance(start, end);
        if (distance >= 0.01f)
            Begin(start, distance, 0);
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

    void Begin(Vector3 start, float distance, float endsBefore)
    {
        (origin, direction) = (start, (end - start) / distance);
        maxDistance = Math.Max(0, isThirdPerson ? distance - endsBefore : distance * ShareBesideAim(start));
        Transform.Rotation = Rotations.Look(direction, Vector3.UnitY);
        Stretch();
    }

    /// <summary>How much of the way from the muzzle the shooter sees beside the place that was hit, and not over it.</summary>
    float ShareBesideAim(Vector3 start)
    {
        if (!MainCamera.Exists)
            return 1;
        Vector3 eye = MainCamera.Instance.CachedTransform.Position, toEnd = end - eye, toStart = start - eye;
        float distance = toEnd.Length();
        if (distance == 0)
            return 0;
        float depth = Vector3.Dot(toStart, toEnd) / distance;
        float aside = Vector3.Cross(toStart, toEnd).Length() / distance;
        float least = 2 * EndsBeforeAim * WidthOf(MainCamera.Instance.Require<Camera>().FieldOfView);   // metres aside, for each metre of depth
        return (aside - (least * depth)) / (aside + (least * (distance - depth)));
    }

    void Stretch()
    {
        float way = flown / 100;
        float head = Math.Min(flown, maxDistance);
        float tail = Math.Max(0, flown - (length * view.LengthByWay.Evaluate(way)));
        if (tail >= maxDistance)
        {
            Hide();
            return;
        }

        float shownLength = head - tail;
        Transform.Position = origin + (direction * head);
        float shownWidth = width * view.WidthByWay.Evaluate(way);
        if (isThirdPerson && MainCamera.Exists)
        {
            float distance = DistanceTo(MainCamera.Instance.CachedTransform.Position, shownLength);
            shownWidth = Math.Min(shownWidth * Math.Max(distance / FullWidthAt, LeastWidth), shownLength / LeastSlenderness);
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
