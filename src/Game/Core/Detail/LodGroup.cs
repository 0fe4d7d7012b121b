using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Shows a model at one of its prepared detail levels; 0 is the most detailed. The level follows the player's quality
/// setting, not the distance.
/// </summary>
public abstract class LodGroup : Component
{
    public LodLayer[] Layers { get; set; } = [new LodLayer()];

    public int CurrentLayer { get; set; }

    [NotCloned]
    public int CurrentLevel { get; set; }

    /// <summary>The most detailed level that the player's settings allow.</summary>
    protected int QualityLimit => World.Drawing.Quality.DetailLevel;

    /// <summary>Shows a level, or the last one if there are fewer.</summary>
    public void SetLevel(int level)
    {
        level = Math.Min(level, Layers[CurrentLayer].Lods.Length - 1);
        SwitchLevelObject(level);
        OnLevelChanged(level);
    }

    /// <summary>Lowers the detail to what the settings allow; never raises it.</summary>
    public void ApplyQualityLimit()
    {
        if (CurrentLevel < QualityLimit)
            SetLevel(QualityLimit);
    }

    protected virtual void OnLevelChanged(int level) => CurrentLevel = level;

    protected abstract void SwitchLevelObject(int level);
}
