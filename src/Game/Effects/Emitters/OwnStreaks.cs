using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// The streaks of the player's own bullets. Shooters look along the way of these: a line through the world would be a wedge by the muzzle, and
/// then a dot. So they run across the picture, from the muzzle to where the bullet went, as if on a pane right before the eye. Lies on the camera.
/// </summary>
sealed class OwnStreaks : Component
{
    /// <summary>Metres from the eye to that pane.</summary>
    public const float Depth = 0.5f;

    /// <summary>More at once than two shells have pellets.</summary>
    const int Most = 20;

    readonly Streak[] streaks = new Streak[Most];
    Camera eyes = null!;
    QuadMesh quads = null!;
    int next;

    public required OwnStreakParams Parameters { get; init; }

    /// <summary>Some of a streak is still to be seen.</summary>
    public bool IsFlying { get; private set; }

    public override void OnCreated()
    {
        eyes = this.GetRequiredComponent<Camera>();
        quads = Owner.Add(new QuadMesh { Texture = Assets.Load<Texture>(Parameters.Picture) });
        quads.SetCount(Most);
        Clear();
    }

    /// <param name="muzzle">On the pane.</param>
    /// <param name="width">A factor.</param>
    public void Launch(Vector3 muzzle, Vector3 end, float width)
    {
        streaks[next] = new Streak(Transform.InversePoint(muzzle), end, width, World.Clock.FrameTime);   // the first picture shows most
        next = (next + 1) % Most;
        IsFlying = true;
        Draw();
    }

    /// <summary>Of all that are still leaving it: the gun kicks meanwhile.</summary>
    public void MoveMuzzle(Vector3 muzzle)
    {
        Vector3 start = Transform.InversePoint(muzzle);
        foreach (ref Streak streak in streaks.AsSpan())
        {
            if (TailOf(streak) == 0)
                streak.Start = start;
        }

        Draw();
    }

    public void Clear()
    {
        Array.Fill(streaks, new Streak(default, default, 0, float.PositiveInfinity));
        Draw();
    }

    public override void Update(float seconds)
    {
        foreach (ref Streak streak in streaks.AsSpan())
            streak.Age += seconds;
        Draw();
    }

    /// <summary>How much of its way a streak's head has flown, from 0 to 1.</summary>
    float HeadOf(in Streak streak) => Math.Min(1, streak.Age / Parameters.ArrivesAfter);

    float TailOf(in Streak streak) => Math.Clamp((streak.Age - Parameters.LeavesAfter) / (Parameters.Seconds - Parameters.LeavesAfter), 0, 1);

    void Draw()
    {
        if (!IsFlying)
            return;
        IsFlying = false;
        for (int i = 0; i < Most; i++)
        {
            Span<Vector2> picture = quads.Coordinates.AsSpan(i * QuadMesh.Corners, QuadMesh.Corners);
            picture.Clear();
            if (streaks[i].Age >= Parameters.Seconds)
                continue;
            IsFlying = true;
            if (Draw(streaks[i], quads.Vertices.AsSpan(i * QuadMesh.Corners, QuadMesh.Corners)))
                (picture[1], picture[2], picture[3]) = (Vector2.One, Vector2.UnitX, Vector2.UnitY);
        }
    }

    /// <returns>False if nothing of it is to be seen.</returns>
    bool Draw(in Streak streak, Span<Vector3> corners)
    {
        Vector3 end = Transform.InversePoint(streak.End);
        if (end.Z <= 0)
            return false;
        end *= Depth / end.Z;
        Vector3 way = end - streak.Start;
        float length = way.Length(), height = 2 * Depth * MathF.Tan(float.DegreesToRadians(eyes.FieldOfView / 2));
        float shown = 1 - (Parameters.EndsBefore * height / length);
        float head = HeadOf(streak) * shown, tail = TailOf(streak) * shown;
        if (head <= tail)
            return false;
        var aside = new Vector3(-way.Y, way.X, 0) * (streak.Width * height / length / 2);
        Vector3 behind = streak.Start + (way * tail), ahead = streak.Start + (way * head);
        Vector3 wide = aside * float.Lerp(Parameters.Width, Parameters.EndWidth, tail), thin = aside * float.Lerp(Parameters.Width, Parameters.EndWidth, head);
        (corners[0], corners[1], corners[2], corners[3]) = (Transform.Point(behind - wide), Transform.Point(ahead + thin), Transform.Point(ahead - thin), Transform.Point(behind + wide));
        return true;
    }

    /// <param name="Start">As the eyes see it: it goes with them.</param>
    /// <param name="End">In the world.</param>
    record struct Streak(Vector3 Start, Vector3 End, float Width, float Age);
}
