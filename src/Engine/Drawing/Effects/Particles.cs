using System.Numerics;
using System.Runtime.CompilerServices;

namespace Quorvane.Engine;

/// <summary>The particles of one world. They are only seen: nothing in the game depends on them.</summary>
public sealed class Particles
{
    readonly WorldDrawing drawing;
    readonly WorldRandom random = new(0x5EED);   // of their own, so that a window changes no seeded run
    readonly Dictionary<ParticleKind, ParticleCloud> clouds = new(ReferenceEqualityComparer.Instance);
    readonly List<ParticleCloud> inOrder = [];
    readonly List<Source> sources = [];
    readonly Texture spot = SoftPictures.Spot();

    internal Particles(WorldDrawing drawing) => this.drawing = drawing;

    /// <summary>Lets an effect burst out of a place.</summary>
    /// <param name="effect">What bursts out.</param>
    /// <param name="position">Where.</param>
    /// <param name="rotation">Its forward axis is where the particles fly.</param>
    /// <param name="layer">Cameras choose by it.</param>
    /// <param name="carrier">When given, position and rotation are its local ones, and it carries the place and the particles along.</param>
    public void Play(ParticleEffect effect, Vector3 position, Quaternion rotation, int layer = 0, Transform? carrier = null)
    {
        foreach (ParticleKind kind in effect.Kinds)
        {
            int count = drawing.Quality.Effects == EffectQuality.Low ? (kind.Count + 1) / 2 : kind.Count;
            var source = new Source(kind, count, 0, position, rotation, layer, carrier);
            if (kind.OverSeconds > 0)
                sources.Add(source);
            else
                Emit(source, count);
        }
    }

    public void Clear()
    {
        sources.Clear();
        foreach (ParticleCloud cloud in inOrder)
            cloud.Clear();
    }

    internal void Step(float seconds)
    {
        for (int i = sources.Count - 1; i >= 0; i--)
        {
            Source source = sources[i];
            float age = source.Age + seconds;
            int due = (int)Math.Min(source.Count, source.Count * age / source.Kind.OverSeconds);
            Emit(source, due - (int)(source.Count * source.Age / source.Kind.OverSeconds));
            if (due >= source.Count)
                sources.RemoveAt(i);
            else
                sources[i] = source with { Age = age };
        }

        foreach (ParticleCloud cloud in inOrder)
            cloud.Step(seconds);
    }

    internal void Write(SpriteList list, in SpriteViewer viewer)
    {
        foreach (ParticleCloud cloud in inOrder)
            cloud.Write(list, viewer, spot);
    }

    void Emit(in Source source, int count)
    {
        ParticleKind kind = source.Kind;
        if (!clouds.TryGetValue(kind, out ParticleCloud? cloud))
        {
            cloud = new ParticleCloud(kind);
            clouds.Add(kind, cloud);
            inOrder.Add(cloud);
        }

        float cone = MathF.Cos(float.DegreesToRadians(Math.Clamp(kind.SpreadDegrees, 0, 180)));
        for (int i = 0; i < count; i++)
        {
            float forward = random.Range(cone, 1f);
            float around = random.Range(0, MathF.Tau);
            float aside = MathF.Sqrt(Math.Max(0, 1 - (forward * forward)));
            var direction = new Vector3(aside * MathF.Cos(around), aside * MathF.Sin(around), forward);
            cloud.Add(new Particle
            {
                Position = source.Position,
                Velocity = Vector3.Transform(direction, source.Rotation) * random.Range(kind.Speed.X, kind.Speed.Y),
                Life = random.Range(kind.LifeSeconds.X, kind.LifeSeconds.Y),
                Size = random.Range(kind.Size.X, kind.Size.Y),
                Angle = random.Range(0, MathF.Tau),
                Spin = float.DegreesToRadians(random.Range(-kind.Spin, kind.Spin)),
                Layer = source.Layer,
                Carrier = source.Carrier,
            });
        }
    }

    readonly record struct Source(
        ParticleKind Kind, int Count, float Age, Vector3 Position, Quaternion Rotation, int Layer, Transform? Carrier);
}

struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    public float Age;
    public float Life;
    public float Size;
    public float Angle;
    public float Spin;
    public int Layer;
    public Transform? Carrier;
}

/// <summary>All living particles of one kind.</summary>
sealed class ParticleCloud(ParticleKind kind)
{
    const int Most = 512;

    Particle[] particles = new Particle[32];
    int count;

    public void Add(in Particle particle)
    {
        if (count == Most)
            return;
        if (count == particles.Length)
            Array.Resize(ref particles, count * 2);
        particles[count++] = particle;
    }

    public void Clear() => count = 0;

    public void Step(float seconds)
    {
        float kept = MathF.Exp(-kind.Drag * seconds);
        for (int i = count - 1; i >= 0; i--)
        {
            ref Particle particle = ref particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Life || (particle.Carrier != null && !particle.Carrier.Exists()))
            {
                particles[i] = particles[--count];
                particles[count].Carrier = null;
                continue;
            }

            particle.Velocity = (particle.Velocity * kept) - new Vector3(0, kind.Gravity * seconds, 0);
            particle.Position += particle.Velocity * seconds;
            particle.Angle += particle.Spin * seconds;
        }
    }

    public void Write(SpriteList list, in SpriteViewer viewer, Texture spot)
    {
        if (count == 0)
            return;
        list.Begin(kind.Texture ?? spot, kind.Glows);
        foreach (ref readonly Particle particle in particles.AsSpan(0, count))
        {
            if ((viewer.LayerMask >> particle.Layer & 1) == 0)
                continue;
            float age = particle.Age / particle.Life;
            float half = particle.Size * float.Lerp(1, kind.Growth, age) / 2;
            Vector3 position = particle.Carrier?.Point(particle.Position) ?? particle.Position;
            Vector3 velocity = particle.Carrier?.Direction(particle.Velocity) ?? particle.Velocity;
            (Vector3 right, Vector3 up) = kind.Stretch > 0 ? Drawn(velocity, position, viewer, half) : Turned(particle.Angle, viewer, half);
            list.Quad(position, right, up, kind.Place, kind.ColorAt(age).Packed());
        }
    }

    static (Vector3 Right, Vector3 Up) Turned(float angle, in SpriteViewer viewer, float half)
    {
        (float sin, float cos) = MathF.SinCos(angle);
        return (((viewer.Right * cos) + (viewer.Up * sin)) * half, ((viewer.Up * cos) - (viewer.Right * sin)) * half);
    }

    /// <summary>Along the particle's way, as wide as the particle.</summary>
    (Vector3 Right, Vector3 Up) Drawn(Vector3 velocity, Vector3 position, in SpriteViewer viewer, float half)
    {
        float speed = velocity.Length();
        Vector3 side = Vector3.Cross(velocity, position - viewer.Eye);
        float width = side.Length();
        return speed < 0.01f || width < 1e-5f
            ? (viewer.Right * half, viewer.Up * half)
            : (velocity * ((half / speed) + (kind.Stretch / 2)), side / width * half);
    }
}
