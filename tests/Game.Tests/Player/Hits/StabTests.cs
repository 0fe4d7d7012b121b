/*
 * Puts two players in one simulated room, lets the first stab the second for 0.4 s and compares
 * the lowest health seen on the way with the expected one. The attacker stands at the origin
 * looking along z and the victim `distance` ahead, so a victim yaw of 180 faces the knife and 0
 * turns the back to it. The rows vary facing, aim, reach and an optional board.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Player.Hits;

public sealed class StabTests
{
    /// <summary>Two hits from the front kill, one from behind does, and the head is worth more than the chest.</summary>
    [Theory]
    [InlineData(180, 0, 1.1f, 47)]
    [InlineData(0, 0, 1.1f, 0)]
    [InlineData(180, 15, 1.1f, 23)]
    [InlineData(180, -20, 0.9f, 47)]
    [InlineData(0, 0, 2.2f, 100)]
    [InlineData(180, 0, 1.1f, 47, -0.35f)]   // with one's back at a thin board
    [InlineData(180, 0, 1.1f, 100, 0.5f)]    // through one
    public void A_stab_hurts_who_stands_before_the_knife_and_nobody_else(float victimYaw, float elevation, float distance, int health, float? board = null)
    {
        using var room = new PlayersInRoom(2);
        PlayerController attacker = room.Join(0, Team.Tr, ViewMode.FPS);
        PlayerController victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(1, attacker) != null && room.Copy(0, victim) != null);
        room.Place(attacker, new Vector3(0, 0.05f, 0), 0);
        room.Place(victim, new Vector3(0.1f, 0.05f, distance), victimYaw);
        room.Play(attacker, 0.01, new PlayerInput { LookDelta = new Vector2(elevation, 0) });

        // With the attacker at z = 0 and the victim at 1.1, a board at 0.5 stands between them,
        // one at -0.35 behind the attacker.
        if (board is { } place)
        {
            using World.Scope scope = attacker.World.Enter();
            var wall = new SceneObject("Board") { Layer = Layers.Bullet };
            wall.Transform.Position = new Vector3(0, 1.5f, place);
            wall.Add(new BoxCollider { Size = new Vector3(2, 3, 0.02f) });
        }

        // Keeps the minimum, so health that rises again before the end cannot hide the stab.
        int least = 100;
        room.Play(attacker, 0.4, new PlayerInput { Fire = true }, () => least = Math.Min(least, victim.Health));
        Assert.Equal(100, attacker.Health);
        Assert.Equal(health, least);
    }
}
