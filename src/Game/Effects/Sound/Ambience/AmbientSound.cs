using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>What a level sounds like while nobody shoots: one sound for all of it, which changes slowly, and zones with their own.</summary>
public sealed class AmbientSound : Component
{
    static readonly Logger Log = Logger.Create(typeof(AmbientSound));

    /// <summary>The parameter of the level's event that wanders from 0 to 2.</summary>
    const string Variation = "Variation";

    const float GreatestVariation = 2;

    /// <summary>How much it changes in a second, at most.</summary>
    const float Pace = 0.1f;

    /// <summary>Seconds until it turns to another value, from this up to the next one.</summary>
    const int ShortestPause = 60;

    const int LongestPause = 179;

    /// <summary>Seconds between two single sounds from around.</summary>
    const float ShortestSilence = 8;

    const float LongestSilence = 30;

    /// <summary>Metres from the ears to where they come from.</summary>
    const float NearestSingle = 15;

    const float FarthestSingle = 40;

    /// <summary>They come from roofs and trees.</summary>
    const float SinglesHeight = 4;

    SoundInstance? sound;
    float variation = 1;
    float target = 1;

    public required AmbienceEntry Ambience { get; init; }

    /// <summary>Begins the ambience of a level. It ends with the scene.</summary>
    public static void Play(string level)
    {
        AmbienceEntry ambience = LevelFile.Read(level).Ambience ?? new AmbienceEntry { Type = nameof(AmbientType.LevelDefault) };
        new SceneObject("Ambience").Add(new AmbientSound { Ambience = ambience });
    }

    public override void OnCreated()
    {
        foreach (AmbienceZoneEntry zone in Ambience.Zones)
        {
            if (FindEvent(zone.Type) is { } path)
                Build(zone, path);
        }

        if (FindEvent(Ambience.Type) is not { } levelPath)
            return;
        sound = World.Audio.Create(levelPath);
        sound.Start();
        StartRoutine(Vary());
        if (Enum.TryParse(Ambience.Type, out AmbientType type) && AmbientSoundParameters.Load().Surroundings.TryGetValue(type, out string[]? paths))
            StartRoutine(PlaySingles([.. paths.Select(World.Audio.Create)]));
    }

    public override void Update(float seconds)
    {
        variation += Math.Clamp(target - variation, -Pace * seconds, Pace * seconds);
        sound?.Set(Variation, variation);
    }

    public override void OnDestroyed() => sound?.Release();

    string? FindEvent(string type)
    {
        string? path = AmbientSoundParameters.Load().Find(type);
        if (path == null)
            Log.Error($"The ambience \"{type}\" has no sound; name one in assets/data/ambience.json.");
        return path;
    }

    void Build(AmbienceZoneEntry zone, string path)
    {
        Vector3 middle = zone.Boxes.Aggregate(Vector3.Zero, (sum, box) => sum + box.Centre) / zone.Boxes.Length;
        var item = new SceneObject(zone.Type, Owner) { Layer = Layers.ZoneTrigger };
        item.Transform.Position = middle;
        foreach (LevelBounds box in zone.Boxes)
            item.Add(new BoxCollider { Center = box.Centre - middle, Size = box.Size, IsTrigger = true });
        item.Add(new AmbientSoundZone { SoundEvent = path });
    }

    IEnumerator<Wait> PlaySingles(SoundInstance[] singles)
    {
        while (true)
        {
            yield return Wait.Seconds(World.Random.Range(ShortestSilence, LongestSilence));
            Vector3 way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, World.Random.Range(0f, 360f)));
            Vector3 place = World.Audio.Ears + (way * World.Random.Range(NearestSingle, FarthestSingle));
            singles[World.Random.Range(0, singles.Length)].StartAt(place with { Y = SinglesHeight });
        }
    }

    IEnumerator<Wait> Vary()
    {
        while (true)
        {
            target = World.Random.Range(0, GreatestVariation);
            yield return Wait.Seconds(World.Random.Range(ShortestPause, LongestPause + 1));
        }
    }
}
