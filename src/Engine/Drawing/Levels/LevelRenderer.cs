namespace Quorvane.Engine;

/// <summary>Shows a level. Its sun, sky and light hold for the whole world as long as it is there.</summary>
public sealed class LevelRenderer : Component
{
    public required BakedLevel Level { get; init; }

    /// <summary>Nobody shoots there: what only fights need is not prepared.</summary>
    public bool IsPeaceful { get; init; }

    public override void OnEnabled() => (World.Drawing.Level, World.Drawing.IsPeaceful) = (Level, IsPeaceful);

    public override void OnDisabled()
    {
        if (World.Drawing.Level == Level)
            World.Drawing.Level = null;
    }
}
