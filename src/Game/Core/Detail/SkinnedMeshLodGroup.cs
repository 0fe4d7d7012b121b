using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>A character's detail levels: one child object each, of which one is shown and the others are put away.</summary>
public sealed class SkinnedMeshLodGroup : LodGroup
{
    bool visible = true;

    /// <summary>One direct child for each level.</summary>
    public SceneObject[] Levels { get; set; } = [];

    /// <summary>One renderer for each level.</summary>
    public SkinnedMeshRenderer[] Renderers { get; set; } = [];

    public SkinnedMeshRenderer CurrentRenderer => Renderers[CurrentLevel];

    public override void OnCreated()
    {
        foreach (SceneObject level in Levels)
            Trash.Instance.Park(level);
        SetLevel(QualityLimit);
    }

    /// <summary>Hides or shows the character, whatever level it has now or later.</summary>
    public void SetVisible(bool isVisible)
    {
        visible = isVisible;
        CurrentRenderer.Enabled = isVisible;
    }

    protected override void SwitchLevelObject(int level)
    {
        Trash.Instance.Park(Levels[CurrentLevel]);
        Trash.Instance.Restore(Levels[level], Owner);
    }

    protected override void OnLevelChanged(int level)
    {
        base.OnLevelChanged(level);
        SetVisible(visible);
    }
}
