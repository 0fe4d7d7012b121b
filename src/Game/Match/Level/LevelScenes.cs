using Quorvane.Engine;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match.Level;

/// <summary>The levels as scenes, to be loaded beside a match. The game goes on while their files are read.</summary>
public static class LevelScenes
{
    public static string NameOf(string level) => $"Level {level}";

    public static void Register()
    {
        foreach (string level in LevelObjects.Names)
            Scenes.Register(NameOf(level), _ => Build(level));
    }

    static IEnumerator<float> Build(string level)
    {
        // Nobody knows how long reading takes; the bar comes nearer to its end ever more slowly.
        Task reading = World.Current.Background.Run(() => LevelObjects.Read(level));
        float left = 1;
        while (!reading.IsCompleted)
        {
            left *= 0.97f;
            yield return 1 - left;
        }

        reading.GetAwaiter().GetResult();
        LevelObjects.Build(level, mode: RelayNetwork.IsInstalled ? RelayNetwork.Client.Room?.GetGameMode() : null);
    }
}
