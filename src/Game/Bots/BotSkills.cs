using Quorvane.Engine;

namespace Quorvane.Zandrove.Bots;

/// <summary>Between which limits bots play.</summary>
[DataIn(Path)]
public sealed record BotSkills
{
    public const string Path = "data/bots.json";

    public required BotSkill Weakest { get; init; }

    public required BotSkill Best { get; init; }

    /// <param name="strength">0 for the weakest, 1 for the best.</param>
    public static BotSkill Of(float strength)
    {
        BotSkills limits = Assets.Load<BotSkills>(Path);
        return BotSkill.Between(limits.Weakest, limits.Best, strength);
    }
}
