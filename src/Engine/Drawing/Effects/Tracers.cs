using System.Numerics;

namespace Quorvane.Engine;

/// <summary>How a bullet's streak looks.</summary>
/// <param name="Speed">Metres a second.</param>
/// <param name="Length">Metres.</param>
/// <param name="Width">Metres.</param>
public sealed record TracerLook(float Speed, float Length, float Width, Color Color);

/// <summary>Streaks of light that fly from a muzzle to where the bullet hit. All of them are one draw call.</summary>
public sealed class Tracers
{
    readonly Tracer[] tracers = new Tracer[64];
    readonly Texture streak = SoftPictures.Streak();
    int count;

    public void Add(Vector3 from, Vector3 to, TracerLook look)
    {
        // More at once than anybody could tell apart: the newest replaces the last.
        int place = Math.Min(count, tracers.Length - 1);
        tracers[place] = new Tracer(from, to, 0, look);
        count = place + 1;
    }

    internal void Step(float seconds)
    {
        for (int i = count - 1; i >= 0; i--)
        {
            ref Tracer tracer = ref tracers[i];
            tracer = tracer with { Flown = tracer.Flown + (seconds * tracer.Look.Speed) };
            if (tracer.Flown - tracer.Look.Length > Vector3.Distance(tracer.From, tracer.To))
                tracers[i] = tracers[--count];
        }
    }

    internal void Write(SpriteList list, in SpriteViewer viewer)
    {
        if (count == 0)
            return;
        list.Begin(streak, SpriteBlend.Glow);
        foreach (ref readonly Tracer tracer in tracers.AsSpan(0, count))
        {
            Vector3 way = tracer.To - tracer.From;
            float distance = way.Length();
            if (distance < 0.01f)
                continue;
            way /= distance;
            float head = Math.Min(tracer.Flown, distance);
            float tail = Math.Max(0, tracer.Flown - tracer.Look.Length);
            Vector3 centre = tracer.From + (way * ((head + tail) / 2));
            Vector3 side = Vector3.Cross(way, centre - viewer.Eye);
            float length = side.Length();
            if (length > 1e-4f)
                list.Quad(centre, way * ((head - tail) / 2), side / length * (tracer.Look.Width / 2), SpritePart.Whole, tracer.Look.Color.Packed());
        }
    }

    readonly record struct Tracer(Vector3 From, Vector3 To, float Flown, TracerLook Look);
}
