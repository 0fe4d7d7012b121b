using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.PlayedMatch;

/// <summary>A person with keyboard and mouse in bomb rounds against bots.</summary>
public sealed class BombRoundTests
{
    /// <summary>Everybody gets a new body when the first round begins.</summary>
    [Fact]
    public void Who_chooses_a_weapon_when_the_warm_up_ends_goes_on_choosing_with_the_money_of_the_round()
    {
        using var screen = new TestScreen("Match Defuse");
        screen.Until(static () => GameController.Instance is { CurrentStateId: GameStateId.WarmUp, LocalPlayer: not null }, 60);
        GameController game = GameController.Instance!;
        game.PlayerControls.SetSourceType(InputSourceType.Keyboard);
        double life = game.LocalSpawnTime;
        game.RequestDie();   // each life opens the shop for some seconds
        screen.Until(() => game.LocalPlayer != null && game.LocalSpawnTime > life, 10);
        screen.Step(10);
        life = game.LocalSpawnTime;
        screen.Strike(Key.B);
        WeaponBuyView shop = game.GameView.GetView<WeaponBuyView>();
        Assert.True(shop.IsVisible);

        bool wasClosed = false;
        shop.VisibilityChanged += _ => wasClosed = true;
        screen.Until(() => game.CurrentStateId == GameStateId.RoundStarting && game.LocalSpawnTime > life, 20);
        screen.Step(10);
        Assert.False(wasClosed);
        Assert.True(screen.Shows($"${((DefuseSettings)game.Settings).StartMoney}"));

        // The dead can't buy, whatever the hour.
        screen.Strike(Key.B);
        screen.Until(() => game.CurrentStateId == GameStateId.RoundRunning, 20);
        game.RequestDie();
        screen.Until(() => game.LocalPlayer == null, 5);
        screen.Strike(Key.B);
        Assert.True(screen.Shows(LocalizedTerms.Defuse.BuyNextRound));
    }
}
