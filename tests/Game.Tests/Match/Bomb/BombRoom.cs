using System.Numerics;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

/// <summary>Players around a bomb site, without the rules of a match.</summary>
sealed class BombRoom(int clients, LineQuality? line = null) : IDisposable
{
    /// <summary>In the middle of the site.</summary>
    public static Vector3 Site => default;

    public PlayersInRoom Players { get; } = new(clients, line);

    public PlayerController Join(int index, Team team)
    {
        PlayerController player = Players.Join(index, team, hasBomb: true);
        if (team == Team.Ct)
            Players.Give(player, WeaponId.DefuseKit);
        return player;
    }

    public T Ask<T>(int client, Func<BombManager, T> question) => Players.In(client, () => question(BombManager.Instance));

    /// <summary>Waits until all these clients say so.</summary>
    public void Await(Func<BombManager, bool> condition, double seconds = 1, params int[] clients) =>
        Players.RunUntil(() => Array.TrueForAll(clients, client => Ask(client, condition)), seconds);

    public void GiveBomb(int index, PlayerController player)
    {
        using (player.World.Enter())
            BombManager.Instance.ClaimInitialBomb();
        Await(bomb => bomb.IsLocalBomber, clients: index);
        Assert.NotEqual(WeaponId.Bomb, player.Weaponry.CurrentWeapon!.Id);
        using (player.World.Enter())
            player.Weaponry.SelectSlot(WeaponIds.BombSlot);
    }

    /// <summary>Gives a player the bomb and lets them plant it in the middle of the site.</summary>
    public void Plant(int index, PlayerController player)
    {
        GiveBomb(index, player);
        Players.Place(player, Site, 0);
        Players.Play(player, 1.5, new PlayerInput());   // nobody gets there at once
        Players.Play(player, 3.5, new PlayerInput { Fire = true });
        Await(bomb => bomb.IsPlanted, clients: index);
    }

    /// <summary>A player leaves, or only their line goes silent.</summary>
    public void Lose(int index, bool isLineLost)
    {
        using World.Scope scope = Players[index].Enter();
        if (isLineLost)
            Players.Line(index).Cut();
        else
            RelayNetwork.Client.LeaveRoom();
    }

    public void Dispose() => Players.Dispose();
}
