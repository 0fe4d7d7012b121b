using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>The streak of somebody else's bullet: it leaves the muzzle, flies to where the bullet ended, and goes in there until its tail has come, too.</summary>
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

    MeshRenderer meshRenderer = null!;
    Vector3 origin;
    Vector3 direction;
    float maxDistance;
    float flown;
    float speed;
    float width;
    float length;
    TracerView view = null!;

    public bool IsActive { get; private set; }

    public override void OnCreated() => meshRenderer = Owner.Get<MeshRenderer>()!;

    /// <param name="thinness">Factor of its width.</param>
    public void Launch(Vector3 start, Vector3 end, TracerView view, TracerClassParams factors, ModelMesh needle, float thinness)
    {
        this.view = view;
        meshRenderer.Mesh = needle;
        speed = view.Speed * factors.Speed;
        width = view.Width * factors.Width * thinness;
        length = view.Length * factors.Length;
        flown = view.Offset * factors.Offset;
        bool hitsEyes = MainCamera.Exists && Vector3.Distance(end, MainCamera.Instance.CachedTransform.Position) < EndsBeforeEyes;
        if (hitsEyes)
            end = PassHead(start, end, MainCamera.Instance.CachedTransform.Position);
        float distance = Vector3.Distance(start, end);
        IsActive = distance > 0 && flown <= distance;   // a shot without length has no direction
        meshRenderer.Enabled = IsActive;
        if (!IsActive)
            return;
        (origin, direction) = (start, (end - start) / distance);
        maxDistance = Math.Max(0, distance - (hitsEyes ? EndsBeforeEyes : 0));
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
        if (tail >= maxDistance)
        {
            Hide();
            return;
        }

        float shownLength = head - tail;
        Transform.Position = origin + (direction * head);
        float shownWidth = width * view.WidthByWay.Evaluate(way);
        if (MainCamera.Exists)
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

    float DistanceTo(Vector3 eye, float tail)
    {
        Vector3 away = eye - Transform.Position;
        float along = Math.Clamp(Vector3.Dot(away, Transform.Forward), -tail, 0);
        return (away - (Transform.Forward * along)).Length();
    }
}
