using System.Numerics;

namespace Quorvane.Engine;

/// <summary>The particles of one world. They are only seen: nothing in the game depends on them.</summary>
public sealed class Particles
{
    /// <summary>Metres that pieces may fall until they meet the ground.</summary>
    const float Fall = 8;

    /// <summary>What comes together flies into all directions, not most of it into one by chance. As a part of the way to the next.</summary>
    const float Uneven = 0.7f;

    readonly World world;
    readonly WorldDrawing drawing;
    readonly WorldRandom random = new(0x5EED);   // of their own, so that a window changes no seeded run
    readonly Dictionary<ParticleKind, ParticleCloud> clouds = new(ReferenceEqualityComparer.Instance);
    readonly List<ParticleCloud> inOrder = [];
    readonly List<Source> sources = [];
    readonly Texture spot = SoftPictures.Spot();
    int bursts;

    ProbeGrid Probes => drawing.Level?.Probes ?? ProbeGrid.Open;

    internal Particles(World world, WorldDrawing drawing)
    {
        this.world = world;
        this.drawing = drawing;
    }

    /// <summary>Layers of what pieces fall on.</summary>
    public int GroundLayers { get; set; } = ~0;

    /// <summary>Brings an effect's pictures into graphics memory. Without it, the frame of the first shot took twice as long as others.</summary>
    public void Prepare(ParticleEffect effect)
    {
        foreach (ParticleKind kind in effect.Kinds)
        {
            for (ParticleKind? next = kind; next != null; next = next.Trail)
            {
                if (next.Texture != null)
                    drawing.Prepare(next.Texture);
            }
        }
    }

    /// <summary>Lets an effect burst out of a place.</summary>
    /// <param name="effect">What bursts out.</param>
    /// <param name="position">Where.</param>
    /// <param name="rotation">Its forward axis is where the particles fly.</param>
    /// <param name="layer">Cameras choose by it.</param>
    /// <param name="carrier">When given, position and rotation are its local ones, and it carries the place and the particles along.</param>
    /// <param name="scale">Of sizes, speeds and offsets.</param>
    /// <param name="row">Which one is shown of pictures that have several <see cref="ParticleKind.Rows"/>. Below 0, chance decides.</param>
    /// <param name="surface">What was hit, if it isn't the level.</param>
    /// <returns>A number for <see cref="IsPlaying"/> and <see cref="Stop"/>.</returns>
    public int Play(ParticleEffect effect, Vector3 position, Quaternion rotation, int layer = 0, Transform? carrier = null, float scale = 1, int row = -1, Color? surface = null)
    {
        if (!world.Options.IsWatched)
            return ++bursts;
        Vector3 place = carrier?.Point(position) ?? position;
        Quaternion turn = carrier == null ? rotation : carrier.Rotation * rotation;
        Vector3 outwards = Vector3.Transform(Vector3.UnitZ, turn);
        if (effect.Light is { } light)
            drawing.Flashes.Add(light, place + Vector3.Transform(light.Offset, turn));

        Color color = surface ?? (Array.Exists(effect.Kinds, static k => k.AsksForSurface) ? ColorOfLevel(place, outwards) : Color.White);
        float floor = Array.Exists(effect.Kinds, static k => k.Bounce >= 0) ? FloorUnder(place, outwards) : 0;
        bursts++;
        foreach (ParticleKind kind in effect.Kinds)
        {
            int count = drawing.Quality.Effects == EffectQuality.Low ? (kind.Count + 1) / 2 : kind.Count;
            Source source = kind.StaysBehind || carrier == null
                ? new Source(kind, count, -kind.After, place, turn, layer, null, color, floor, bursts, scale, row)
                : new Source(kind, count, -kind.After, position, rotation, layer, carrier, color, floor, bursts, scale, row);
            if (kind.OverSeconds > 0 || kind.After > 0)
                sources.Add(source);
            else
                Emit(source, count);
        }

        return bursts;
    }

    /// <summary>Whether anything of a burst is still to be seen or to come.</summary>
    public bool IsPlaying(int burst)
    {
        foreach (Source source in sources)
        {
            if (source.Burst == burst)
                return true;
        }

        foreach (ParticleCloud cloud in inOrder)
        {
            if (cloud.Has(burst))
                return true;
        }

        return false;
    }

    /// <summary>Takes away all that is left of a burst.</summary>
    public void Stop(int burst)
    {
        for (int i = sources.Count - 1; i >= 0; i--)
        {
            if (sources[i].Burst == burst)
                sources.RemoveAt(i);
        }

        foreach (ParticleCloud cloud in inOrder)
            cloud.Remove(burst);
    }

    internal void Step(float seconds)
    {
        for (int i = sources.Count - 1; i >= 0; i--)
        {
            Source source = sources[i];
            float age = source.Age + seconds;
            int due = source.DueAt(age);
            Emit(source, due - source.DueAt(source.Age));
            if (due >= source.Count)
                sources.RemoveAt(i);
            else
                sources[i] = source with { Age = age };
        }

        // Trails add clouds at the end.
        for (int i = 0; i < inOrder.Count; i++)
            inOrder[i].Step(seconds, this);
    }

    /// <summary>The solid ones: they hide what lies behind them.</summary>
    internal void WriteSolid(SpriteList list, in SpriteViewer viewer) => WriteFacets(list, viewer, areOpaque: true);

    /// <summary>All that light comes through.</summary>
    internal void Write(SpriteList list, in SpriteViewer viewer)
    {
        list.BeginLayers();
        WriteFacets(list, viewer, areOpaque: false);
        foreach (ParticleCloud cloud in inOrder)
            cloud.WritePictures(list, viewer, spot, drawing.Atmosphere, Probes, drawing.Flashes.Lit);
        list.EndLayers();
    }

    internal void LeaveTrail(ParticleKind kind, in Particle by) => CloudOf(kind).Add(Make(
        new Source(kind, 1, 0, by.Position, Rotations.Look(-by.Velocity, Vector3.UnitY), by.Layer, by.Carrier, by.Surface, by.Floor, by.Burst, by.Scale, by.Row),
        random.Range(0, MathF.Tau)));

    void WriteFacets(SpriteList list, in SpriteViewer viewer, bool areOpaque)
    {
        foreach (ParticleCloud cloud in inOrder)
            cloud.WriteFacets(list, viewer, areOpaque, drawing.Atmosphere, Probes, drawing.Flashes.Lit);
    }

    void Emit(in Source source, int count)
    {
        if (count <= 0)
            return;
        ParticleCloud cloud = CloudOf(source.Kind);
        float first = random.Range(0, MathF.Tau);
        for (int i = 0; i < count; i++)
            cloud.Add(Make(source, first + ((i + random.Range(0, Uneven)) / count * MathF.Tau)));
    }

    ParticleCloud CloudOf(ParticleKind kind)
    {
        if (!clouds.TryGetValue(kind, out ParticleCloud? cloud))
        {
            cloud = new ParticleCloud(kind);
            clouds.Add(kind, cloud);
            inOrder.Add(cloud);
        }

        return cloud;
    }

    /// <param name="around">Radians round the axis of its cone.</param>
    Particle Make(in Source source, float around)
    {
        ParticleKind kind = source.Kind;
        float forward = random.Range(Cosine(kind.SpreadDegrees), Cosine(kind.LeastSpreadDegrees));
        float aside = MathF.Sqrt(Math.Max(0, 1 - (forward * forward)));
        var way = new Vector3(aside * MathF.Cos(around), aside * MathF.Sin(around), forward);
        if (kind.Way != Vector3.UnitZ)
            way = Vector3.Transform(way, Rotations.Look(kind.Way, Vector3.UnitY));
        way = Vector3.Transform(way, source.Rotation);
        Vector3 offset = kind.Offset + (kind.Within > 0 ? random.InSphere() * kind.Within : default);
        return new Particle
        {
            Position = source.Position + (Vector3.Transform(offset, source.Rotation) * source.Scale),
            Velocity = way * (random.Range(kind.Speed.X, kind.Speed.Y) * source.Scale),
            Life = random.Range(kind.LifeSeconds.X, kind.LifeSeconds.Y),
            Size = random.Range(kind.Size.X, kind.Size.Y) * source.Scale,
            Angle = float.DegreesToRadians(random.Range(-kind.TurnDegrees, kind.TurnDegrees)),
            Picture = random.Range(0, kind.Pictures),
            Row = source.Row < 0 ? random.Range(0, kind.Rows) : Math.Min(source.Row, kind.Rows - 1),
            Spin = float.DegreesToRadians(random.Range(-kind.Spin, kind.Spin)),
            Rotation = kind.Turn == ParticleTurn.AlongPlace ? source.Rotation : Quaternion.CreateFromAxisAngle(random.Direction(), random.Range(0, MathF.Tau)),
            SpinAxis = kind.Spin > 0 ? random.Direction() : Vector3.UnitZ,
            Layer = source.Layer,
            Carrier = source.Carrier,
            Surface = source.Surface,
            Floor = source.Floor,
            Burst = source.Burst,
            Scale = source.Scale,
        };
    }

    /// <summary>As it is seen: in the shade a white wall is blue, and its dust was grey before it.</summary>
    Color ColorOfLevel(Vector3 place, Vector3 outwards)
    {
        const float reach = 0.35f, lamps = 0.25f;
        if (drawing.Level == null || !drawing.Level.TrySee(place + (outwards * reach), -outwards, 2 * reach, out _, out Color own))
            return Color.White;
        Atmosphere air = drawing.Atmosphere;
        (float sun, float sky) = Probes.At(place + (outwards * reach));
        Vector3 light = new Vector3(lamps) + (air.Ambient * sky) + (air.Sun * (sun * Math.Max(0, Vector3.Dot(outwards, air.TowardsSun))));
        Vector3 seen = new Vector3(own.R, own.G, own.B) * Vector3.SquareRoot(light * (3 / Vector3.Dot(light, Vector3.One)));
        seen = Vector3.Min(seen, new Vector3(255));
        return new Color((byte)seen.X, (byte)seen.Y, (byte)seen.Z);
    }

    float FloorUnder(Vector3 place, Vector3 outwards) =>
        world.Physics.CastRay(place + (outwards * 0.15f), -Vector3.UnitY, Fall, out RayHit hit, GroundLayers) ? hit.Point.Y : place.Y - Fall;

    static float Cosine(float degrees) => MathF.Cos(float.DegreesToRadians(Math.Clamp(degrees, 0, 180)));

    readonly record struct Source(
        ParticleKind Kind, int Count, float Age, Vector3 Position, Quaternion Rotation, int Layer, Transform? Carrier, Color Surface, float Floor, int Burst,
        float Scale, int Row)
    {
        /// <summary>How many have come by then.</summary>
        public int DueAt(float age) =>
            age < 0 ? 0 : Kind.OverSeconds <= 0 ? (age > 0 ? Count : 0) : (int)Math.Min(Count, Count * age / Kind.OverSeconds);
    }
}
