using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>The streak of somebody else's bullet: it flies from the muzzle to where the bullet ended, and goes in there until its tail has come, too.</summary>
public sealed class BulletTracer : Component
{
    /// <summary>Seconds. Across a room, a bullet would have come before anybody has seen it fly.</summary>
    const float LeastSeconds = 0.07f;

    /// <summary>Metres. A bullet that ends so near to the eyes has hit the player.</summary>
    const float HitsWithin = 1.5f;

    /// <summary>Metres. It seems to pass beside the head, and out of the picture: one would look along a cable, or at a line down to one's chest.</summary>
    const float BesideHead = 0.45f, BehindHead = 2;

    StreakMesh mesh = null!;
    Camera eyes = null!;
    TracerView view = null!;
    TracerClassParams factors = null!;
    StreakColor color;
    int number;
    Vector3 start;
    Vector3 end;
    float width;
    float pace;
    float air;
    float age;

    public bool IsActive { get; private set; }

    /// <param name="number">Its own one in the mesh.</param>
    internal void SetUp(StreakMesh mesh, int number, Camera eyes) => (this.mesh, this.number, this.eyes) = (mesh, number, eyes);

    /// <param name="thinness">Factor of its width.</param>
    /// <param name="pace">Factor of its speed, and so of its length.</param>
    public void Launch(Vector3 start, Vector3 end, TracerView view, TracerClassParams factors, StreakColor color, float thinness, float pace)
    {
        bool hits = Vector3.Distance(end, eyes.Transform.Position) < HitsWithin;
        (this.view, this.factors, this.color, this.start, this.pace) = (view, factors, color, start, pace);
        this.end = hits ? PassHead(start, end, eyes.Transform.Position) : end;
        width = view.Width * factors.Width * thinness;
        air = Math.Max(factors.Air, hits ? 0 : view.Air);   // what whips past has missed
        age = 0;
        IsActive = start != end;
        mesh.Hide(number);
    }

    public void Advance(float seconds)
    {
        age += seconds;
        mesh.Hide(number);
        if (SeenWay.Find(eyes, start, end) is not { } way)
        {
            IsActive = age < LeastSeconds + factors.AirSeconds;   // the player may still turn to it
            return;
        }

        float speed = pace * Math.Min(view.Speed * factors.Speed / way.Length, 1 / LeastSeconds);
        float flown = age * speed, tail = flown - (pace * view.Length * factors.Length / way.Length), still = flown - (factors.AirSeconds * speed);
        bool hasAir = air > 0 && still < 1;
        IsActive = tail < 1 || hasAir;
        if (hasAir)
            mesh.ShowAir(number, eyes, way.At(Math.Max(0, still)), way.At(Math.Min(1, flown)), air, Math.Min(1, 1 - ((flown - 1) / (factors.AirSeconds * speed))));
        if (tail >= 1)
            return;
        Vector3 head = way.At(Math.Min(1, flown));
        float shownWidth = width * view.WidthByDistance.Evaluate(head.Length());
        mesh.Show(number, color, eyes, way.At(Math.Max(0, tail)), shownWidth, head, shownWidth);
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
