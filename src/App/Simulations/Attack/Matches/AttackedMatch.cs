using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.App.Simulations.Attack.Matches;

/// <summary>Eight players in one match, one of them with a changed client, and how long any other one couldn't play.</summary>
sealed class AttackedMatch : IDisposable
{
    public const int Players = 8;
    public const int FrameRate = 60;

    /// <summary>Until the last one fights.</summary>
    const double SecondsToBegin = 12;

    /// <summary>With the look at whoever did it, and the way to the next life.</summary>
    const double UsualDeath = 4.2;

    readonly SimulatedMatch match;
    readonly int cheat;
    readonly double[] waits = new double[Players];

    /// <param name="cheat">Client 0 is the master.</param>
    /// <param name="seconds">How long they fight.</param>
    /// <param name="newcomer">Comes when the others fight already.</param>
    public AttackedMatch(int cheat, float seconds, int newcomer = -1, RoomAccess access = RoomAccess.Private)
    {
        this.cheat = cheat;
        ClientPlan[] plans = [.. Enumerable.Range(0, Players).Select(i => ClientPlan.Calm(i) with { IsHostile = i == cheat, Enters = i == newcomer ? SecondsToBegin : i * 0.1 })];
        match = new SimulatedMatch(ShortDeathmatch(seconds), seed: 1, plans, frameRate: FrameRate) { Access = access };
        Play(SecondsToBegin);
        LongestWait = 0;
    }

    public SimulatedMatch Match => match;

    public double Seconds => match.Seconds;

    /// <summary>What should never happen, or null.</summary>
    public string? Fault { get; private set; }

    /// <summary>For how long somebody honest couldn't play, beside the usual time between two lives.</summary>
    public double LongestWait { get; private set; }

    /// <param name="deed">What the changed client does before each frame.</param>
    /// <param name="hung">A client whose game stands still.</param>
    public void Play(double seconds, Action? deed = null, int hung = -1)
    {
        for (double end = match.Seconds + seconds; match.Seconds < end && Fault == null;)
        {
            if (deed != null)
                In(cheat, deed);
            Fault = match.Step(hung < 0 ? null : (client, frame) =>
            {
                if (client != hung)
                    frame();
            });
            NoteWaits();
        }
    }

    public void In(int client, Action work)
    {
        using World.Scope scope = match.WorldOf(client).Enter();
        work();
    }

    public T In<T>(int client, Func<T> read)
    {
        using World.Scope scope = match.WorldOf(client).Enter();
        return read();
    }

    public void Dispose() => match.Dispose();

    void NoteWaits()
    {
        for (int i = 0; i < Players; i++)
        {
            bool plays = i == cheat || In(i, static () => RelayNetwork.Client.InRoom && PlayerManager.IsCreated && PlayerManager.Instance.LocalPlayer != null);
            waits[i] = plays ? 0 : waits[i] + (1.0 / FrameRate);
            LongestWait = Math.Max(LongestWait, waits[i] - UsualDeath);
        }
    }

    static GameMode ShortDeathmatch(float seconds)
    {
        using var world = new World();
        using World.Scope scope = world.Enter();
        return GameModeResources.Load(GameModeNames.Deathmatch).With((DeathmatchSettings rules) => rules with
        {
            WarmupDuration = 3, StartingDuration = 1, DeathMatchDuration = seconds, WinnersDuration = 2, StatisticsDuration = 2, LevelUpDuration = 1,
            RewardDuration = 1, NextLevelVotingDuration = 3, WaitForNextGameTime = 3,
        });
    }
}
