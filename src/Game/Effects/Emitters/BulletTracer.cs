using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>The streak of somebody else's bullet: it leaves the muzzle, flies to where the bullet ended, and goes in there until its tail has come, too.</summary>
public sealed class BulletTracer : Component
{
    /// <summary>Seconds. Across a room, a bullet would have come before anybody has seen it.</summary>
    const float LeastSeconds = 0.065f;

    /// <summary>Metres. A bullet that ends so near to the eyes has hit the player.</summary>
    const float HitsWithin = 1.5f;

    /// <summary>Metres. It seems to pass beside the head, and out of the picture: one would look along a cable, or at a line down to one's chest.</summary>
    const float BesideHead = 0.45f, BehindHead = 2;

    StreakMesh mesh = null!;
    Camera eyes = null!;
    TracerView view = null!;
    StreakColor color;
    int number;
    Vector3 origin;
    Vector3 direction;
    float maxDistance;
    float flown;
    float speed;
    float width;
    float length;

    public bool IsActive { get; private set; }

    /// <param name="number">Its own one in the mesh.</param>
    internal void SetUp(StreakMesh mesh, int number, Camera eyes) => (this.mesh, this.number, this.eyes) = (mesh, number, eyes);

    /// <param name="thinness">Factor of its width.</param>
    public void Launch(Vector3 start, Vector3 end, TracerView view, TracerClassParams factors, StreakColor color, float thinness)
    {
        (this.view, this.color) = (view, color);
        width = view.Width * factors.Width * thinness;
        flown = view.Offset * factors.Offset;
        if (Vector3.Distance(end, eyes.Transform.Position) < HitsWithin)
            end = PassHead(start, end, eyes.Transform.Position);
        maxDistance = Vector3.Distance(start, end);
        IsActive = maxDistance > 0 && flown <= maxDistance;   // a shot without length has no direction
        mesh.Hide(number);
        if (!IsActive)
            return;
        length = Math.Min(view.Length * factors.Length, maxDistance);
        speed = Math.Min(view.Speed * factors.Speed, 2 * maxDistance / LeastSeconds);
        (origin, direction) = (start, (end - start) / maxDistance);
    }

    public void Advance(float seconds)
    {
        flown += speed * seconds / 2;
        float way = flown / 100;
        float head = Math.Min(flown, maxDistance), tail = Math.Max(0, flown - (length * view.LengthByWay.Evaluate(way)));
        if (tail >= maxDistance)
        {
            Hide();
            return;
        }

        float shownWidth = width * view.WidthByWay.Evaluate(way);
        mesh.Show(number, color, eyes, origin + (direction * tail), shownWidth, origin + (direction * head), shownWidth);
    }

    public void Hide()
    {
        IsActive = false;
        mesh.Hide(number);
    }

    static Vector3 PassHead(Vector3 start, Vector3 end, Vector3 eye)
    {
        Vector3 way = eye - start, right = new(way.Z, 0, -way.X);
        float length = right.Length();
        if (length < 0.01f)
            return end;
        Vector3 beside = eye + (right / length * MathF.CopySign(BesideHead, Vector3.Dot(end - eye, right)));
        return beside + (Vector3.Normalize(beside - start) * BehindHead);
    }
}
