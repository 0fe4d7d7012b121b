namespace Quorvane.Engine;

/// <summary>Reads every asset as the game would, for <c>./run check</c>.</summary>
static class AssetChecks
{
    [DataCheck]
    public static IEnumerable<string> Pictures() => [.. ProblemsOf<Picture>("", ".png"), .. ProblemsOf<Picture>("", ".jpg")];

    [DataCheck]
    public static IEnumerable<string> Models() => ProblemsOf<Model>("", ".glb");

    [DataCheck]
    public static IEnumerable<string> LevelSolids() => ProblemsOf<LevelSolids>("levels", "/colliders.glb");

    [DataCheck]
    public static IEnumerable<string> Levels() => ProblemsOf<BakedLevel>("levels", "/level.json");

    [DataCheck("data/animators", "data/weapon-states.json")]
    public static IEnumerable<string> Animators() => ProblemsOf<AnimatorAsset>("data/animators", ".json");

    [DataCheck("data/effects")]
    public static IEnumerable<string> Effects() => ProblemsOf<ParticleEffect>("data/effects", ".json");

    static IEnumerable<string> ProblemsOf<T>(string folder, string ending)
        where T : class
    {
        foreach (string path in Assets.Files(folder, "").Where(file => file.EndsWith(ending, StringComparison.Ordinal)))
        {
            string? problem = null;
            try
            {
                Assets.Load<T>(path);
            }
            catch (Exception e) when (e is AssetException or InvalidDataException)
            {
                problem = e.Message.Split('\n')[0];   // some libraries add advice of their own
            }

            if (problem != null)
                yield return problem;
        }
    }
}
