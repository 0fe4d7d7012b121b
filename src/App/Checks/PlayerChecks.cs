using Quorvane.Data;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>The data of players, and what it names.</summary>
static class PlayerChecks
{
    public static IEnumerable<string> Data() =>
    [
        .. DataFile.ProblemsOf<MovementSettings>(MovementSettings.Path),
        .. DataFile.ProblemsOf<AimParameters>(AimParameters.Path),
        .. DataFile.ProblemsOf<ArmsAnimationParameters>(ArmsAnimationParameters.Path),
        .. DataFile.ProblemsOf<PlayerSoundParameters>(PlayerSoundParameters.Path),
        .. DataFile.ProblemsOf<PlayerBodyAnimConfig>(PlayerBodyAnimConfig.Path),
        .. DataFile.ProblemsOf<PlayerHitboxConfig>(PlayerHitboxConfig.Path),
        .. DataFile.ProblemsOf<RagdollRig>(RagdollRig.Path),
        .. DataFile.ProblemsOf<RagdollParameters>(RagdollParameters.Path),
        .. Assets.Files("data/characters", ".json").SelectMany(DataFile.ProblemsOf<PlayerCharacters>),
        .. Assets.Files("data/animators", ".json").SelectMany(AssetChecks.ProblemOf<AnimatorAsset>),
    ];
}
