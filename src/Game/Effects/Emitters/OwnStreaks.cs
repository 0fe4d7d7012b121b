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

    /// <summary>Seconds from a shot until one hears that it has killed.</summary>
    const double LongestAnswer = 0.3;

    /// <summary>Metres before its end within which a wall may be what it has hit.</summary>
    const float AtEnd = 0.3f;

    readonly Streak[] streaks = new Streak[Most];
    Camera eyes = null!;
    StreakMesh mesh = null!;
    int next;
    double lastLaunch = double.NegativeInfinity;

    public required OwnStreakParams Parameters { get; init; }

    public required string Picture { get; init; }

    /// <summary>Some of a streak is still to be seen.</summary>
    public bool IsFlying { get; private set; }

    public override void OnCreated()
    {
        eyes = this.GetRequiredComponent<Camera>();
        mesh = new StreakMesh(Owner, Picture);
        mesh.SetCount(Most);
        Clear();
    }

    /// <param name="muzzle">On the pane.</param>
    /// <param name="width">A factor, as is the time for which it is seen.</param>
    public void Launch(Vector3 muzzle, Vector3 end, float width, float seconds)
    {
        lastLaunch = World.Clock.Time;
        Add(new Streak(Transform.InversePoint(muzzle), end, width, World.Clock.FrameTime, Parameters.Seconds * seconds));   // the first picture shows most
    }

    /// <summary>Shows the last one for longer: it leads to whoever falls.</summary>
    /// <param name="muzzle">On the pane, where it is now.</param>
    public void ShowKill(Vector3 muzzle)
    {
        if (World.Clock.Time - lastLaunch > LongestAnswer)
            return;   // something else has killed
        next = (next + Most - 1) % Most;   // a second one beside it would lead to the same end from where the gun has kicked to
        Add(streaks[next] with { Start = Transform.InversePoint(muzzle), Age = World.Clock.FrameTime, Seconds = Parameters.DeadlySeconds });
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
        Array.Fill(streaks, new Streak(default, default, 0, float.PositiveInfinity, 0));
        Draw();
    }

    public override void Update(float seconds)
    {
        foreach (ref Streak streak in streaks.AsSpan())
        {
            streak.Age += seconds;
            if (streak.Age < streak.Seconds && streak.WasSeen && !IsSeen(streak.End))
                streak.Age = streak.Seconds;   // who turns away behind a corner saw a dart on a bare wall
        }

        Draw();
    }

    /// <summary>How much of its way a streak's tail has flown, from 0 to 1. The head is there at once: the eye goes where the rest of it does.</summary>
    float TailOf(in Streak streak)
    {
        float stays = Parameters.LeavesAfter * streak.Seconds / Parameters.Seconds;
        return Math.Clamp((streak.Age - stays) / (streak.Seconds - stays), 0, 1);
    }

    void Add(in Streak streak)
    {
        streaks[next] = streak with { WasSeen = IsSeen(streak.End) };
        next = (next + 1) % Most;
        IsFlying = true;
        Draw();
    }

    void Draw()
    {
        if (!IsFlying)
            return;
        IsFlying = false;
        for (int i = 0; i < Most; i++)
        {
            mesh.Hide(i);
            if (streaks[i].Age >= streaks[i].Seconds)
                continue;
            IsFlying = true;
            Draw(i, streaks[i]);
        }
    }

    void Draw(int number, in Streak streak)
    {
        Vector3 end = Transform.InversePoint(streak.End);
        if (end.Z <= 0)
            return;
        end *= Depth / end.Z;
        Vector3 way = end - streak.Start;
        float shown = 1 - (Parameters.EndsBefore * SeenWay.HeightOfPicture(eyes) * Depth / way.Length());
        float tail = TailOf(streak) * shown;
        if (shown > tail)
            mesh.Show(number, eyes, streak.Start + (way * tail), streak.Width * WidthAt(tail), streak.Start + (way * shown), streak.Width * WidthAt(shown));
    }

    bool IsSeen(Vector3 end)
    {
        Vector3 way = end - Transform.Position;
        float length = way.Length();
        return length <= AtEnd || !World.Physics.CastRay(Transform.Position, way / length, length - AtEnd, out _, (int)Layers.BulletMask);
    }

    float WidthAt(float share) => float.Lerp(Parameters.Width, Parameters.EndWidth, share);

    /// <param name="Start">As the eyes see it: it goes with them.</param>
    /// <param name="End">In the world.</param>
    /// <param name="WasSeen">No wall was between the eye and its end. Some bullets go through walls.</param>
    record struct Streak(Vector3 Start, Vector3 End, float Width, float Age, float Seconds, bool WasSeen = false);
}
