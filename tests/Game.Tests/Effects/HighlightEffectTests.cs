using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public class HighlightEffectTests
{
    /// <summary>Many white flashes on one enemy didn't tell whether they were near their end.</summary>
    [Fact]
    public void The_line_around_a_victim_is_wider_and_more_golden_the_less_they_have_left()
    {
        using var room = new PlayersInRoom(2);
        room.Join(0, Team.Tr);
        PlayerController victim = room.Join(1, Team.Ct);
        room.RunUntil(() => room.Copy(0, victim) != null);
        room.Place(victim, new Vector3(0, 0, 12), 180);
        room.Run(0.5);
        HighlightEffect highlight = room.In(0, static () => new SceneObject("Eyes").With(new Camera()).Add(new HighlightEffect()));

        Outline[] lines = [.. new[] { 100, 60, 10 }.Select(LineWith)];
        Assert.Equal(Color.White, lines[0].Color);
        Assert.True(lines[0].Color.B > lines[1].Color.B + 30 && lines[1].Color.B > lines[2].Color.B + 30);
        Assert.True(lines[0].Width < lines[1].Width && lines[1].Width < lines[2].Width);

        Outline LineWith(int health) => room.In(0, () =>
        {
            PlayerController seen = room.Copy(0, victim)!;
            seen.OwnerPlayer!.SetHealth(health);
            highlight.MarkVictim(victim.OwnerId);
            highlight.LateUpdate(0);
            return seen.CharacterLodGroup.CurrentRenderer!.Outline!.Value;
        });
    }
}
