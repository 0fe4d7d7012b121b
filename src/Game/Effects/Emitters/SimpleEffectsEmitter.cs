using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Bursts of particles, one look for each key. When there are too many, the oldest makes way; what the player's own weapon
/// does goes last.
/// </summary>
public abstract class SimpleEffectsEmitter<T, TKey> : AbstractEffectsEmitter<T>
    where T : SimpleEffectsEmitter<T, TKey>, new()
    where TKey : notnull
{
    /// <summary>Metres. What bursts out nearer to the eye is smaller: dust of a wall or a friend's fire would hide who one aims at.</summary>
    const float FullSizeFrom = 5;

    const float LeastScale = 0.15f;

    /// <summary>Well beside where one aims it hides nobody, and tells of a shot that has missed by little.</summary>
    const float LeastScaleAside = 0.6f;

    /// <summary>Cosines of the angle from where one aims: between them one becomes the other.</summary>
    const float Aside = 0.93f, Aimed = 0.98f;

    /// <summary>The pellets of one shell hit at once, and so near to each other: their bursts would hide who was hit. Metres.</summary>
    const float OneBurst = 0.35f;

    /// <summary>Numbers of bursts, the oldest first.</summary>
    readonly Queue<int> liveFirstPerson = [];
    readonly Queue<int> liveThirdPerson = [];
    IReadOnlyDictionary<TKey, ParticleEffect> templates = new Dictionary<TKey, ParticleEffect>();
    double lastTime = double.NegativeInfinity;
    Vector3 lastPlace;

    /// <summary>Effects that are still seen, or were until just now.</summary>
    internal int LiveCount => liveFirstPerson.Count + liveThirdPerson.Count;

    public override void Update(float seconds)
    {
        ForgetFinished(liveThirdPerson);
        ForgetFinished(liveFirstPerson);
    }

    protected static ParticleEffect Load(string name) => Assets.Load<ParticleEffect>($"data/effects/{name}.json");

    protected void Initialize(EffectDetails details, IReadOnlyDictionary<TKey, ParticleEffect> templates)
    {
        this.templates = templates;
        foreach (ParticleEffect effect in templates.Values)
            World.Current.Drawing.Particles.Prepare(effect);
        Initialize(details);
    }

    protected override void ApplyCount(int count)
    {
        // Bursts need no objects of their own.
    }

    protected override void ReleaseAll()
    {
        while (liveThirdPerson.TryDequeue(out int burst))
            World.Drawing.Particles.Stop(burst);
        ReleaseOwn();
    }

    /// <summary>Ends what the player's own weapon does.</summary>
    protected void ReleaseOwn()
    {
        while (liveFirstPerson.TryDequeue(out int burst))
            World.Drawing.Particles.Stop(burst);
    }

    /// <returns>False where something has already burst out in this frame.</returns>
    protected bool BeginsBurst(Vector3 place)
    {
        if (World.Clock.Time == lastTime && Vector3.Distance(place, lastPlace) < OneBurst)
            return false;
        (lastTime, lastPlace) = (World.Clock.Time, place);
        return true;
    }

    /// <param name="direction">Where the effect's forward axis points.</param>
    /// <param name="surface">What was hit, if it isn't the level.</param>
    /// <param name="size">A factor; without one, what is near is smaller.</param>
    /// <param name="row">Of pictures that have several. Below 0, chance decides.</param>
    protected void Emit(TKey key, Vector3 position, Vector3 direction, bool isFirstPerson, Color? surface = null, float? size = null, int row = -1)
    {
        if (TryMakeRoom(key, out ParticleEffect? effect))
            Keep(World.Drawing.Particles.Play(effect, position, Rotations.Look(direction, Vector3.UnitY), Layers.Bursts, scale: size ?? ScaleAt(position), row: row, surface: surface), isFirstPerson);
    }

    /// <summary>The carrier takes along what the effect doesn't leave behind.</summary>
    /// <param name="size">A factor. What the player's own weapon does gets no other, since the arms are always as near.</param>
    /// <param name="row">Of pictures that have several.</param>
    protected void EmitAt(TKey key, Transform carrier, bool isFirstPerson, float size, int row)
    {
        if (TryMakeRoom(key, out ParticleEffect? effect))
        {
            int layer = isFirstPerson ? Layers.FirstPerson : Layers.Bursts;
            Keep(World.Drawing.Particles.Play(effect, default, Quaternion.Identity, layer, carrier, scale: isFirstPerson ? size : size * ScaleAt(carrier.Position), row: row), isFirstPerson);
        }
    }

    bool TryMakeRoom(TKey key, [NotNullWhen(true)] out ParticleEffect? effect)
    {
        effect = null;
        if (Capacity == 0 || !templates.TryGetValue(key, out effect))
            return false;
        if (LiveCount >= Capacity && (liveThirdPerson.TryDequeue(out int oldest) || liveFirstPerson.TryDequeue(out oldest)))
            World.Drawing.Particles.Stop(oldest);
        return true;
    }

    static float ScaleAt(Vector3 position)
    {
        if (!MainCamera.Exists)
            return 1;
        Transform eyes = MainCamera.Instance.CachedTransform;
        Vector3 way = position - eyes.Position;
        float distance = way.Length(), aimed = (Vector3.Dot(way, eyes.Forward) / Math.Max(distance, 0.01f) - Aside) / (Aimed - Aside);
        return Math.Clamp(distance / FullSizeFrom, float.Lerp(LeastScaleAside, LeastScale, Math.Clamp(aimed, 0, 1)), 1);
    }

    void Keep(int burst, bool isFirstPerson) => (isFirstPerson ? liveFirstPerson : liveThirdPerson).Enqueue(burst);

    void ForgetFinished(Queue<int> live)
    {
        while (live.TryPeek(out int burst) && !World.Drawing.Particles.IsPlaying(burst))
            live.Dequeue();
    }
}
