/*
 * Checks how a client without a body follows its team mates in a room shared by five clients.
 * xUnit builds the class anew for each test, so the constructor joins the players, waits for their
 * copies and sets up the spectator in the world of client 0. The tests then act through Do, which
 * enters that world and lets a little time pass, and through Kill, which strikes from the enemy's
 * world. What is watched is read back as an actor number, because the same player is a different
 * object in each world.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

/// <summary>Client 0 has no body and watches its side: the clients 1 and 2, and perhaps 4, who comes later. Client 3 is an enemy.</summary>
public sealed class SpectatorTests : IDisposable
{
    readonly PlayersInRoom room = new(5);
    readonly PlayerController first;
    readonly PlayerController second;
    readonly PlayerController enemy;
    readonly int firstNumber;
    readonly int secondNumber;
    readonly SpectatorController spectator;
    readonly Camera eyes;
    int timesWithoutTargets;

    public SpectatorTests()
    {
        using (room[0].Enter())
            new SceneObject("Watcher").Add(new LevelTesting { Options = new LevelTestOptions { IsInspector = true } });
        room.RunUntil(() => room.Client(0).InRoom);
        first = room.Join(1, Team.Tr);
        second = room.Join(2, Team.Tr);
        enemy = room.Join(3, Team.Ct);
        (firstNumber, secondNumber) = (first.OwnerId, second.OwnerId);
        // Client 0 can only watch players whose copies it has, and Kill needs the victim's copy in
        // the world of client 3.
        room.RunUntil(() => room.Copy(0, first) != null && room.Copy(0, second) != null && room.Copy(0, enemy) != null && room.Copy(3, first) != null);
        using World.Scope scope = room[0].Enter();
        // The side of client 0 decides who is a target: with Tr these are first and second, but
        // not enemy.
        RelayNetwork.Client.LocalPlayer.SetTeam(Team.Tr);
        var arms = new SceneObject("Arms").Add(new Camera());
        eyes = new SceneObject("Eyes").With(new PlayerDieEffect()).With(new PlayerFocusEffect()).Add(new Camera());
        eyes.Owner.Add(new KillCamera());
        spectator = new SceneObject("Spectator").Add(new SpectatorController { NoTargets = () => timesWithoutTargets++ });
        spectator.Initialize(arms, eyes);
    }

    int? Watched => spectator.TargetPlayer?.ActorNumber;

    public void Dispose() => room.Dispose();

    [Fact]
    public void Team_mates_are_watched_in_turn_through_their_own_eyes()
    {
        Do(spectator.StartSpectating);
        Assert.Equal(firstNumber, Watched);
        PlayerController shown = room.Copy(0, first)!;
        Assert.Equal(ViewMode.FPS, shown.ViewMode);
        Assert.Equal(shown.MainCameraHolder.Position, eyes.Transform.Position);

        // Two targets make a ring: from first, Next gives second, Next wraps to first, and
        // Previous wraps back to second.
        Do(spectator.Next);
        Assert.Equal(secondNumber, Watched);
        Assert.Equal(ViewMode.TPS, shown.ViewMode);
        Do(spectator.Next);
        Assert.Equal(firstNumber, Watched);
        Do(spectator.Previous);
        Assert.Equal(secondNumber, Watched);

        Do(spectator.CancelSpectatorMode);
        Assert.Null(Watched);
        Assert.All([first, second], mate => Assert.Equal(ViewMode.TPS, room.Copy(0, mate)!.ViewMode));
    }

    [Fact]
    public void Who_comes_late_is_watched_once_somebody_has_left()
    {
        Do(spectator.StartSpectating);
        Do(spectator.Next);
        PlayerController late = room.Join(4, Team.Tr);
        room.RunUntil(() => room.Copy(0, late) != null);
        // The late player is in the room but not yet among the targets, so the step from second
        // wraps to first as before.
        Do(spectator.Next);
        Assert.Equal(firstNumber, Watched);

        // Moves on to second, so that it is the watched player who leaves.
        Do(spectator.Next);
        using (room[2].Enter())
            RelayNetwork.Client.LeaveRoom();
        room.RunUntil(() => room.Client(0).Room!.Players.Count == 4);
        Assert.Equal(firstNumber, Watched);
        Do(spectator.Next);
        Assert.Equal(late.OwnerId, Watched);
        Assert.Equal(0, timesWithoutTargets);
    }

    [Fact]
    public void A_watched_death_is_shown_until_somebody_looks_further()
    {
        Do(spectator.StartSpectating);
        Kill(first);
        room.RunUntil(() => Watched == null);
        Run(0.5);
        Assert.Null(Watched);
        Assert.True(spectator.IsActive);
        Do(spectator.Next);
        Assert.Equal(secondNumber, Watched);
        Run(3);
        Assert.Equal(secondNumber, Watched);   // the death that was broken off steps no further

        // Nobody calls Next this time: the death is still shown after one second, and within three
        // more the spectator steps on by itself.
        Kill(second);
        room.RunUntil(() => Watched == null);
        Run(1);
        Assert.Null(Watched);
        room.RunUntil(() => Watched != null, 3);
        Assert.Equal(firstNumber, Watched);    // who has come back to life
    }

    [Fact]
    public void Watching_ends_when_nobody_of_the_side_is_left()
    {
        Do(spectator.StartSpectating);
        foreach (int client in new[] { 1, 2 })
        {
            using World.Scope scope = room[client].Enter();
            RelayNetwork.Client.LeaveRoom();
        }

        room.RunUntil(() => !spectator.IsActive);
        Assert.Equal(1, timesWithoutTargets);
        // Starting without targets stays inactive and reports once more, so the count goes from 1
        // to 2.
        Do(spectator.StartSpectating);
        Assert.False(spectator.IsActive);
        Assert.Equal(2, timesWithoutTargets);
    }

    void Do(Action step)
    {
        using (room[0].Enter())
            step();
        Run(0.05);
    }

    void Run(double seconds) => room.Play(enemy, seconds, new PlayerInput());

    /// <summary>
    /// Hits the copy that client 3 has of the victim, so the death reaches client 0 only after some
    /// time; callers wait for it with RunUntil.
    /// </summary>
    void Kill(PlayerController victim)
    {
        using World.Scope scope = room[3].Enter();
        var part = new HitboxHit(default, victim.Transform.Position, 10, 100, 50, BoneId.Head, false);
        room.Copy(3, victim)!.HitController.Hit(new HitData { WeaponId = WeaponId.AWM, Direction = Vector3.UnitX, Hits = [part, part, part] }, enemy.HitController);
    }
}
