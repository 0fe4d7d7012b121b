using Quorvane.Engine;

namespace Quorvane.Zandrove.Effects;

/// <summary>The sound events of all kinds of ambience.</summary>
[DataIn(Path)]
public sealed record AmbientSoundParameters
{
    const string Path = "data/ambience.json";

    [NotEmpty]
    public required Dictionary<AmbientType, string> SoundEvents { get; init; }

    /// <summary>For kinds of levels: events of single sounds, which come from somewhere around now and then.</summary>
    public Dictionary<AmbientType, string[]> Surroundings { get; init; } = [];

    public static AmbientSoundParameters Load() => Assets.Load<AmbientSoundParameters>(Path);

    /// <summary>The event of a kind that a level names, or null for one that nobody has given a sound.</summary>
    public string? Find(string type) => Enum.TryParse(type, out AmbientType known) ? SoundEvents.GetValueOrDefault(known) : null;

    [DataCheck(Path)]
    public static IEnumerable<string> FindProblems()
    {
        AmbientSoundParameters parameters = Load();
        foreach (var (type, path) in parameters.SoundEvents.Concat(parameters.Surroundings.SelectMany(s => s.Value.Select(path => KeyValuePair.Create(s.Key, path)))))
        {
            if (Engine.SoundEvents.Find(path) == null)
                yield return $"assets/{Path}: {type} names the sound event \"{path}\", which no file under assets/data/sounds defines.";
        }

        foreach (string level in Match.Level.LevelObjects.Names)
        {
            if (LevelFile.Read(level).Ambience is not { } ambience)
                continue;
            foreach (string type in ambience.Zones.Select(zone => zone.Type).Append(ambience.Type).Distinct())
            {
                if (parameters.Find(type) == null)
                    yield return $"assets/levels/{level}/level.json: the ambience \"{type}\" has no sound in assets/{Path}.";
            }
        }
    }
}
