using System.Numerics;

namespace Quorvane.Engine;

/// <summary>Walls between a sound and the ears.</summary>
public sealed partial class Audio
{
    /// <summary>Seconds between two looks for a wall.</summary>
    const double LookInterval = 0.1;

    /// <summary>Seconds in which a sound changes that disappears behind a wall or comes out.</summary>
    const float WallFade = 0.08f;

    /// <summary>Metres. What hits a wall sounds from its surface, which hides nothing.</summary>
    const float Skin = 0.5f;

    /// <summary>Metres above its place from where a sound is heard: what players do has its place at their feet, where each kerb would be a wall.</summary>
    const float Height = 1.2f;

    /// <summary>Layers of what sounds get quieter and duller behind, as a mask. None: they pass through everything.</summary>
    public int WallLayers { get; set; }

    void FollowWalls(ref Voice voice, in VoiceShape shape)
    {
        if (World.Clock.RealSeconds >= voice.NextLook)
            LooksHidden(ref voice, shape);
        float change = World.Clock.RealFrameTime / WallFade;
        voice.Hidden = Math.Clamp(voice.Hidden + (voice.IsHidden ? change : -change), 0, 1);
    }

    bool LooksHidden(ref Voice voice, in VoiceShape shape)
    {
        voice.NextLook = World.Clock.RealSeconds + LookInterval;
        return voice.IsHidden = WallLayers != 0 && shape is { Position: { } place, Wall: not null, Volume: > 0 } && IsHidden(place + new Vector3(0, Height, 0));
    }

    bool IsHidden(Vector3 place) =>
        World.Physics.CastLine(Ears, place, out RayHit hit, WallLayers) && Vector3.DistanceSquared(hit.Point, place) > Skin * Skin;
}
