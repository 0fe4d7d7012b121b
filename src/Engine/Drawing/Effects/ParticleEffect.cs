using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// What bursts out of a place: one or more kinds of particles, as a data file tells. Its name is the file's.
/// </summary>
public sealed record ParticleEffect
{
    [NotEmpty]
    public required ParticleKind[] Kinds { get; init; }

    internal static ParticleEffect Read(string path)
    {
        ParticleEffect effect = DataFile.Read<ParticleEffect>(path);
        foreach (ParticleKind kind in effect.Kinds)
            kind.Prepare(path);
        return effect;
    }
}

/// <summary>One kind of particles of an effect. Pairs are ranges from which each particle draws its own value.</summary>
public sealed record ParticleKind
{
    /// <summary>The picture's path in the assets folder; without one the particles are soft spots.</summary>
    public string? Picture { get; init; }

    /// <summary>X, y, width and height of the part that is shown, in pixels from the lower left corner.</summary>
    public float[]? Part { get; init; }

    [AtLeast(1)]
    public required int Count { get; init; }

    /// <summary>They come evenly over this time; 0 is all at once.</summary>
    public float OverSeconds { get; init; }

    public required Vector2 LifeSeconds { get; init; }

    /// <summary>Metres a second, along the place's forward axis.</summary>
    public Vector2 Speed { get; init; }

    /// <summary>Half angle of the cone into which they fly; 180 is everywhere.</summary>
    public float SpreadDegrees { get; init; }

    /// <summary>Downwards, in metres a second squared; negative rises.</summary>
    public float Gravity { get; init; }

    /// <summary>Share of the speed that is lost in a second, roughly.</summary>
    public float Drag { get; init; }

    /// <summary>Metres across, for a particle of average size.</summary>
    public required Vector2 Size { get; init; }

    /// <summary>What the size is multiplied by at the end of its life.</summary>
    public float Growth { get; init; } = 1;

    /// <summary>"#RRGGBBAA" from birth to death, evenly spaced.</summary>
    [NotEmpty]
    public string[] Colors { get; init; } = ["#FFFFFFFF"];

    /// <summary>Adds light, as fire and sparks do.</summary>
    public bool Glows { get; init; }

    /// <summary>Above 0, the particle is drawn out along its way, by so many seconds of it.</summary>
    public float Stretch { get; init; }

    /// <summary>Degrees a second, either way.</summary>
    public float Spin { get; init; }

    internal Texture? Texture { get; private set; }

    internal SpritePart Place { get; private set; } = SpritePart.Whole;

    internal Color[] Gradient { get; private set; } = [Color.White];

    internal void Prepare(string path)
    {
        if (LifeSeconds.X <= 0)
            throw new AssetException($"assets/{path}: a particle lives {LifeSeconds.X} s; give numbers above 0.");
        Gradient = new Color[Colors.Length];
        for (int i = 0; i < Colors.Length; i++)
        {
            if (!Color.TryParse(Colors[i], out Gradient[i]))
                throw new AssetException($"assets/{path}: \"{Colors[i]}\" is no colour; write \"#RRGGBBAA\".");
        }

        Texture = Picture == null ? null : Assets.Load<Texture>(Picture);
        if (Texture != null && Part is [var x, var y, var width, var height])
            Place = SpritePart.Of(Texture, new Area(x, y, width, height));
    }

    internal Color ColorAt(float age)
    {
        float place = age * (Gradient.Length - 1);
        int first = Math.Min((int)place, Gradient.Length - 1);
        return Color.Blend(Gradient[first], Gradient[Math.Min(first + 1, Gradient.Length - 1)], place - first);
    }
}
