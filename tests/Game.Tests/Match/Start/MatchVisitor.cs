using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.Tests.Match.Start;

/// <summary>A player who goes into matches, each time as the start button does it.</summary>
sealed class MatchVisitor
{
    readonly RelayWorlds worlds;
    readonly int index;
    readonly GameMode mode;

    /// <param name="mode">Deathmatch without one.</param>
    public MatchVisitor(RelayWorlds worlds, int index, GameMode? mode = null)
    {
        GameScenes.Register();
        this.worlds = worlds;
        this.index = index;
        using var scope = worlds[index].Enter();
        this.mode = mode ?? GameModeResources.Load(GameModeNames.Deathmatch);
        GameModeResources.Replace(this.mode);
    }

    /// <summary>What the exit handlers were told, one entry for each call.</summary>
    public List<(bool Finished, string? Error)> Exits { get; } = [];

    public Task<byte[]?>? Face { get; init; }

    public bool IsPlaying => worlds.In(index, () => GameController.Instance is { IsStateMachineRunning: true });

    /// <summary>Ends when the match is being loaded.</summary>
    public Task Enter() => worlds.In(index, async () =>
    {
        await Matchmaker.Search("eu", new SearchGameOptions(mode) { Levels = [LevelCatalog.Get("square")], SkipPlayerWait = true }, null, default);
        GameManager.LoadMatch(PlayerIdentity.CreateRandom(simulated: true) with { Avatar = Face }, (finished, error, _) =>
        {
            Exits.Add((finished, error));
            worlds[index].Scenes.Load(StartScene.Name);
        });
    });

    public void EnterAndPlay()
    {
        worlds.Await(index, Enter);
        worlds.RunUntil(() => IsPlaying, seconds: 10);
    }

    public T In<T>(Func<T> read) => worlds.In(index, read);

    /// <summary>Leaves without a question.</summary>
    public void Leave()
    {
        worlds.Await(index, static () => GameManager.Instance.LeaveAsync(finished: false, null));
        worlds.Run(0.2);
    }
}
