using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.App.Simulations.Match;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.Simulations;

/// <summary>A match whose players stand still, so that only its rules decide, and what a test asks of it.</summary>
/// <param name="late">So many of the players come only after ten seconds.</param>
sealed class Stage(GameMode mode, int players, int late = 0) : IDisposable
{
    readonly SimulatedMatch match = new(mode, seed: 5, [.. Enumerable.Range(0, players).Select(i => Plan(i, isLate: i >= players - late))], frameRate: 30);

    public double Seconds => match.Seconds;

    /// <summary>What the match has found wrong in itself. A test that gives players what they haven't earned makes some of it.</summary>
    public string? Fault { get; private set; }

    /// <summary>Until the player's game has noticed, and so many seconds more.</summary>
    public void LoseLineOf(int player, double longer = 0)
    {
        match.CutLineOf(player, 60);
        for (double end = match.Seconds + 30; In(player, static () => GameController.Instance!.IsStateMachineRunning);)
        {
            Assert.True(match.Seconds < end, "The line isn't lost.");
            Step();
        }

        Run(longer);
        match.CutLineOf(player, 0);
    }

    public void Leave(int player) => match.Leave(player);

    public int Find(Team side, int but = -1) => Enumerable.Range(0, players).First(player => player != but && In(player, static () => GameController.LocalTeam) == side);

    public T In<T>(int player, Func<T> read)
    {
        using World.Scope scope = match.WorldOf(player).Enter();
        return read();
    }

    public void In(int player, Action action) => In(player, () =>
    {
        action();
        return true;
    });

    /// <param name="condition">Asked while the player's match runs.</param>
    public void RunUntil(int player, Func<bool> condition, double limit = 60)
    {
        for (double end = match.Seconds + limit; !In(player, () => GameController.Instance?.IsStateMachineRunning == true && condition());)
        {
            Assert.True(match.Seconds < end, $"Player {player} is in state {In(player, static () => GameController.Instance?.CurrentStateId)}.");
            Step();
        }
    }

    public void Run(double seconds)
    {
        for (double end = match.Seconds + seconds; match.Seconds < end;)
            Step();
    }

    /// <summary>A hit in the legs, where no armour is: it costs as much health as it says.</summary>
    public void Hit(int shooter, int victim, int damage, WeaponId weapon = WeaponId.M4)
    {
        const int atOnce = 10;
        int number = In(victim, static () => GameController.LocalRoomPlayer.ActorNumber);
        HitboxHit[] hits = [.. Enumerable.Range(0, (damage + atOnce - 1) / atOnce)
            .Select(i => new HitboxHit(default, Vector3.UnitY, 0, Math.Min(atOnce, damage - (i * atOnce)), 0, BoneId.LeftCalf, false))];
        In(shooter, () => PlayerManager.Instance.GetPlayer(number)!.HitController.Hit(
            new HitData { WeaponId = weapon, Direction = Vector3.UnitZ, Hits = hits }, PlayerManager.Instance.LocalPlayer!.HitController));
    }

    /// <summary>Runs ahead and holds the trigger.</summary>
    /// <returns>Whether the player has moved, and whether a shot was fired.</returns>
    public (bool Moved, bool Fired) Attack(int player, double seconds)
    {
        var (place, shots) = In(player, Read);
        In(player, static () =>
        {
            var input = (ScriptedInput)World.Current.Input.Source;
            input.Press(Key.W);
            input.Press();
        });
        Run(seconds);
        In(player, static () =>
        {
            var input = (ScriptedInput)World.Current.Input.Source;
            input.Release(Key.W);
            input.Release();
        });
        var after = In(player, Read);
        return (Vector3.Distance(place, after.Place) > 0.2f, after.Shots != shots);

        static (Vector3 Place, int Shots) Read() => (GameController.Instance!.LocalPlayer!.Transform.Position,
            ((GunController)GameController.Instance.LocalPlayer.Weaponry.CurrentWeapon!).MagazineAmmo);
    }

    public void Dispose() => match.Dispose();

    static ClientPlan Plan(int number, bool isLate)
    {
        ClientPlan plan = ClientPlan.Calm(number) with { StaysAlone = true };
        return isLate ? plan with { Enters = plan.Enters + 10 } : plan;
    }

    void Step()
    {
        string? fault = match.Step();
        Fault ??= fault;
        for (int i = 0; i < players; i++)
            In(i, static () => PlayerControls.Instance?.SetSourceType(InputSourceType.Keyboard));
    }
}
