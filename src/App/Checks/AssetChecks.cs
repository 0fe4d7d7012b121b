/*
 * Loads assets by kind through the game's own loader and turns each failure into one line of text.
 * The methods pick paths by folder and ending and pass them to ProblemOf, which gives an empty
 * sequence for a good file. Most of them load only while the caller walks through the result.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>Reads every file in the assets folder as the game would.</summary>
static class AssetChecks
{
    public static IEnumerable<string> Pictures() => Assets.Files("", ".png").Concat(Assets.Files("", ".jpg")).SelectMany(ProblemOf<Picture>);

    public static IEnumerable<string> Models() => Assets.Files("", ".glb").SelectMany(ProblemOf<Model>);

    public static IEnumerable<string> LevelSolids() =>
        Assets.Files("levels", ".glb").Where(path => path.EndsWith("/colliders.glb", StringComparison.Ordinal)).SelectMany(ProblemOf<LevelSolids>);

    public static IEnumerable<string> Levels() => Assets.Files("levels", "level.json").SelectMany(ProblemOf<BakedLevel>);

    public static IEnumerable<string> Animators() => Assets.Files("data/animators", ".json").SelectMany(ProblemOf<AnimatorAsset>);

    public static IEnumerable<string> Effects() => Assets.Files("data/effects", ".json").SelectMany(ProblemOf<ParticleEffect>);

    /// <summary>
    /// Unlike its neighbours it loads everything at the call, since a collection expression is
    /// filled at once.
    /// </summary>
    public static IEnumerable<string> Players() =>
    [
        .. ProblemOf<MovementSettings>(MovementSettings.Path),
        .. ProblemOf<AimParameters>(AimParameters.Path),
        .. ProblemOf<ArmsAnimationParameters>(ArmsAnimationParameters.Path),
        .. ProblemOf<PlayerBodyAnimConfig>(PlayerBodyAnimConfig.Path),
        .. ProblemOf<PlayerSoundParameters>(PlayerSoundParameters.Path),
        .. Assets.Files("data/characters", ".json").SelectMany(ProblemOf<PlayerCharacters>),
    ];

    public static IEnumerable<string> ProblemOf<T>(string path)
        where T : class
    {
        try
        {
            // Only the loading matters, the asset itself is dropped.
            Assets.Load<T>(path);
            return [];
        }
        catch (Exception e) when (e is AssetException or InvalidDataException)
        {
            // Of "bad header\ntry this" only "bad header" is kept, so each problem stays on one
            // line. Exceptions of other types aren't caught and end the check.
            return [e.Message.Split('\n')[0]];   // some libraries add advice of their own
        }
    }
}
