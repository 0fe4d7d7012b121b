using System.Collections.Concurrent;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Weapons;

/// <summary>The lamp of a bomb that lies or stands somewhere. Each flash fades until the next one is due.</summary>
public sealed class BombIndicator : Component
{
    /// <summary>The interval of a light that doesn't fade.</summary>
    public const float Steady = float.MaxValue;

    /// <summary>The effect's file is drawn for flashes of this length and brightness.</summary>
    const float DrawnSeconds = 0.5f;
    const float DrawnBrightness = 4;

    /// <summary>What a steady light throws on its surroundings lasts as long as the bomb's last tone.</summary>
    const float SteadyGlowSeconds = 1.4f;

    /// <summary>Flashes that follow each other faster throw an even light: walls that change more than three times a second make some people ill.</summary>
    const float ShortestGlow = 0.34f;

    /// <summary>From nearer, a flash is drawn smaller in as many steps, down to the least: over a bomb at one's hands, one saw nothing else.</summary>
    const float FullSizeFrom = 4, NearSteps = 8, LeastSize = 0.125f;

    /// <summary>Among the charges, on the model.</summary>
    static readonly Vector3 Lamp = new(-0.24f, 0.05f, 0);

    [SharedByWorlds("Made of an asset, for the few intervals that bombs have.")]
    static readonly ConcurrentDictionary<(float Interval, float Brightness), ParticleEffect> Flashes = new();

    float interval;
    float brightness;
    float untilNext;
    bool loops;
    int burst;

    /// <param name="beepInterval">Seconds, or <see cref="Steady"/>.</param>
    /// <param name="loops">It flashes until it is stopped; otherwise once.</param>
    public void Play(float beepInterval, float brightness, bool loops)
    {
        interval = beepInterval;
        this.brightness = brightness;
        this.loops = loops;
        Enabled = true;
        Flash();
    }

    public void Stop() => Enabled = false;

    public override void Update(float seconds)
    {
        untilNext -= seconds;
        if (untilNext > 0)
            return;
        if (loops)
            Flash();
        else
            Stop();
    }

    public override void OnDisabled() => World.Drawing.Particles.Stop(burst);

    void Flash()
    {
        untilNext = interval;
        World.Drawing.Particles.Stop(burst);
        burst = World.Drawing.Particles.Play(Flashes.GetOrAdd((interval, brightness * SizeFromHere()), Make), Lamp, Quaternion.Identity, carrier: Transform);
    }

    float SizeFromHere()
    {
        float near = MainCamera.Exists ? Vector3.Distance(MainCamera.Instance.CachedTransform.Position, Transform.Position) / FullSizeFrom : 1;
        return Math.Clamp(MathF.Round(near * NearSteps) / NearSteps, LeastSize, 1);
    }

    static ParticleEffect Make((float Interval, float Brightness) look)
    {
        var drawn = Assets.Load<ParticleEffect>("data/effects/bomb-beep.json");
        float length = look.Interval == Steady ? 1000 : look.Interval / DrawnSeconds;
        float size = look.Brightness / DrawnBrightness;
        FlashLook glow = drawn.Light!;
        bool fades = look.Interval is >= ShortestGlow and not Steady;
        Vector2[] strength = fades
            ? [.. glow.Strength.Points.Select(point => new Vector2(point.X * length, point.Y))]
            : [new(0, glow.Strength.Points[0].Y), new(look.Interval == Steady ? SteadyGlowSeconds : look.Interval, glow.Strength.Points[0].Y)];
        return drawn with
        {
            Kinds = [.. drawn.Kinds.Select(kind => kind with { LifeSeconds = kind.LifeSeconds * length, Size = kind.Size * size })],
            Light = glow with { Strength = new Curve { Points = strength } },
        };
    }
}
