using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>What the match has earned the player. Whether it counts is for the services to say, which may need a while to be reached.</summary>
public sealed class MatchExperience
{
    /// <param name="earned">By the game's own rules.</param>
    public MatchExperience(int earned)
    {
        Before = ProfileManager.Experience;
        Granted = Ask(earned);
    }

    /// <summary>All that the player had until then.</summary>
    public long Before { get; }

    /// <summary>0 when the services refuse it, or there are none.</summary>
    public Task<int> Granted { get; }

    /// <summary>Ends with <see cref="Granted"/>.</summary>
    public async Task<bool> BroughtLevel()
    {
        int granted = await Granted;
        return ProfileManager.LevelOf(Before + granted) > ProfileManager.LevelOf(Before);
    }

    static async Task<int> Ask(int earned) => FoxieVorn.Instance is { } services
        && await services.Report(new FoxieMessage(FoxieTypes.MatchExperience) { ["experience"] = earned }) is { } answer
            ? answer.FindNumber("experience") ?? 0
            : 0;
}
