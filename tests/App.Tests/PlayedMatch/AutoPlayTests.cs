/*
 * Lets an AutoPlay component play a match and checks its progress in order: the choice of sides
 * closes, the shop opens and closes, the weapons differ, the player gets away from the start and
 * kills somebody.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.PlayedMatch;

public sealed class AutoPlayTests
{
    [Fact]
    public void Keys_and_mouse_alone_choose_a_side_buy_a_gun_and_fight()
    {
        using var screen = new TestScreen("Match");
        screen.Until(static () => GameController.Instance?.LocalPlayer != null, 60);
        GameController game = GameController.Instance!;
        game.PlayerControls.SetSourceType(InputSourceType.Keyboard);
        game.GameView.GetView<TeamSelectView>().Show();
        // The opposite side is wished for, so that staying where one is isn't enough.
        Team side = GameController.LocalTeam.Opposite();
        new SceneObject("Seat").Add(new AutoPlay { Side = side });

        // It goes over only if the sides allow it, and then it has a new body.
        screen.Until(() => !game.GameView.GetView<TeamSelectView>().IsVisible, 10);
        WeaponBuyView shop = game.GameView.GetView<WeaponBuyView>();
        screen.Until(() => shop.IsVisible, 30);
        // Copied into an array now, since a lazy query would read the weapons only after the
        // purchase.
        WeaponId[] before = [.. game.LocalWeaponParameters().Select(static weapon => weapon.Id)];
        screen.Until(() => !shop.IsVisible, 10);
        Assert.NotEqual(before, game.LocalWeaponParameters().Select(static weapon => weapon.Id));

        Vector3 start = game.LocalPlayer!.Transform.Position;
        // Without a body the pattern fails, and the wait goes on into the next life.
        screen.Until(() => game.LocalPlayer is { } own && Vector3.Distance(own.Transform.Position, start) > 10, 20);
        screen.Until(static () => GameController.LocalRoomPlayer.GetKills() > 0, 120);
    }
}
