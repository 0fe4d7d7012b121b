namespace Quorvane.Zandrove.Effects;

/// <summary>What sounds in a level or in a part of it. Levels name these in their <c>level.json</c>.</summary>
public enum AmbientType
{
    Unknown = 0,
    Birds = 1,
    Pigeon = 2,
    GarbageFlies = 3,
    RoomRadio = 4,
    Clock = 5,
    Building = 6,
    LevelDesert = 7,
    LevelDefault = 8,
    LevelWinter = 9,
    Fountain = 10,
    LevelPier = 11,
    LevelGlasshouse = 12,
}
