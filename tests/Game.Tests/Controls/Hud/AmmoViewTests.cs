/*
 * Runs a magazine change on the ammo display up to a given share, then ends it with null. The
 * number must keep its colour throughout, and its pulse may play only if the change had got far
 * enough.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Controls.Hud;

public sealed class AmmoViewTests
{
    /// <summary>Whoever took the pistol instead saw the sign of a full gun.</summary>
    [Theory]
    [InlineData(0.6f, false)]
    [InlineData(0.97f, true)]
    public void The_number_stays_clear_while_a_magazine_is_changed_and_leaps_only_when_it_is_in(float reached, bool isIn)
    {
        using var ui = new UiFixture();
        AmmoView ammo = AmmoView.Add(ui.Root);
        Text rounds = ammo.Owner.FindBelow("Rounds")!.Require<Text>();
        ammo.SetMagazineAmmo(7);
        ammo.SetMagazineChange(null);
        Color usual = rounds.Color;
        for (float share = 0; share < reached; share += 0.02f)
        {
            ammo.SetMagazineChange(share);
            ui.Step();
            Assert.Equal(usual, rounds.Color);
        }

        // Null alone doesn't tell whether the magazine is in; the last share does: after about
        // 0.96 the number leaps, after about 0.6 it doesn't.
        ammo.SetMagazineChange(null);
        Assert.Equal((usual, isIn), (rounds.Color, rounds.Owner.Require<Pulse>().IsPlaying));
    }
}
