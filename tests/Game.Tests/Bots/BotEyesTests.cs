using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Bots;

public sealed class BotEyesTests
{
    /// <summary>An enemy passes 3 m behind the back. Nobody turns round to one who sneaks.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(0.4f, false)]
    public void Whoever_runs_behind_a_bot_is_heard(float pace, bool isHeard)
    {
        using var room = new PlayersInRoom(2);
        PlayerController own = room.Join(0, Team.Ct), enemy = room.Join(1, Team.Tr);
        room.RunUntil(() => room.Copy(0, enemy) != null);
        room.Place(own, default, 0);
        room.Place(enemy, new Vector3(-1.2f, 0, -3), 90);
        BotEyes eyes = room.In(0, static () => new BotEyes(Assets.Load<BotSkills>(BotSkills.Path).Best, new WorldRandom(1)));
        bool hasHeard = false;
        room.Play(enemy, 0.7, new PlayerInput { MoveY = pace }, () => hasHeard |= room.In(0, () =>
        {
            eyes.Update(own, 1 / 60f);
            return eyes.IsStartled(own, 5) || eyes.Enemy != null;
        }));
        Assert.Equal(isHeard, hasHeard);
    }
}
