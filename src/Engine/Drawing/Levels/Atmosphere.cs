using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Sun, sky and air of a place. Colours are amounts of light or, for the sky, display colours from 0 to 1.</summary>
public sealed record Atmosphere
{
    public static Atmosphere Default { get; } = new();

    public Vector3 TowardsSun { get; init; } = Vector3.Normalize(new Vector3(-0.52f, 0.70f, 0.48f));

    public Vector3 Sun { get; init; } = new(1.55f, 1.32f, 0.98f);

    /// <summary>Multiplies the sky and bounced light of the lightmap.</summary>
    public Vector3 Ambient { get; init; } = new(1.44f, 1.55f, 1.84f);

    /// <summary>Light from above and from below on things that move.</summary>
    public Vector3 CharacterSky { get; init; } = new(0.62f, 0.74f, 0.90f);

    public Vector3 CharacterGround { get; init; } = new(0.46f, 0.38f, 0.30f);

    public Vector3 Fog { get; init; } = new(0.70f, 0.84f, 0.93f);

    public float FogStartMetres { get; init; } = 25;

    public float FogDensity { get; init; } = 0.0045f;

    /// <summary>How much of the fog's colour lies over the far backdrop.</summary>
    public float BackdropHaze { get; init; } = 0.42f;

    public Vector3 SkyMiddle { get; init; } = new(0.42f, 0.74f, 0.93f);

    public Vector3 SkyTop { get; init; } = new(0.16f, 0.47f, 0.80f);

    public Vector3 SunGlow { get; init; } = new(0.22f, 0.16f, 0.06f);
}
