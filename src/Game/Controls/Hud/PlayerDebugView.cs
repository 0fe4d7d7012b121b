/*
 * Shows a player's recoil and step phases as four bars, above a button that clears bullet marks.
 * Add builds the panel and hands its bars to the view; UpdateView then reads the player it is
 * given and writes each fill. No player is kept in between, so SetPlayer has nothing to do.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>For whoever tunes recoil and steps, in test scenes: how far each of them is, as bars.</summary>
public sealed class PlayerDebugView : HudComponentView
{
    Image gunRecoil = null!;
    Image bodyStep = null!;
    Image armsStep = null!;
    Image armsHalfStep = null!;

    public static PlayerDebugView Add(SceneObject canvas)
    {
        SceneObject panel = canvas.AddPanel("Tuning", Rectangle.At(Corner.Right, Space.Screen, 0, 220, 152));
        panel.Add(new VerticalLayout { Padding = new Edges(Space.Medium), Spacing = Space.Tight });
        // Initializers run in the order written, and each adds its row to the panel at once:
        // moving one moves its bar.
        var view = new PlayerDebugView { gunRecoil = AddBar("Recoil"), bodyStep = AddBar("Step (body)"), armsStep = AddBar("Step (arms)"), armsHalfStep = AddBar("Half step") };
        panel.AddButton("Clear", Rectangle.Sized(0, 28), "Clear bullet marks").Clicked += ClearDecals;
        return panel.Add(view);

        Image AddBar(string name)
        {
            SceneObject row = panel.AddElement(name, Rectangle.Sized(0, 20));
            row.AddText("Name", Rectangle.Along(Side.Left, 100), name, TextStyles.Small);
            // Starts where the 100 units of the name end; 7 off above and below leave 6 of the
            // row's 20.
            Image bar = row.AddImage("Way", Rectangle.Fill(new Edges(100, 7, 0, 7)), null, Colors.Gauge).Owner.AddImage("Value", Rectangle.Fill(), null, Colors.Text);
            bar.Fill = FillMode.FromLeft;
            return bar;
        }
    }

    public override void SetPlayer(PlayerController? player)
    {
    }

    public override void UpdateView(PlayerController player)
    {
        // With anything but a gun in hand, the bar keeps its last value.
        if (player.Weaponry.CurrentWeapon is GunController gun)
            gunRecoil.FillAmount = gun.RecoilProgress;
        float arms = player.ArmsAnimation.FootstepPhase;
        bodyStep.FillAmount = player.BodyAnim.GetGaitPhase();
        armsStep.FillAmount = arms;
        // Runs through twice per phase of the arms: 0.25 gives 0.5, 0.5 gives 0, and 0.75 gives
        // 0.5 again.
        armsHalfStep.FillAmount = arms * 2 % 1;
    }

    /// <summary>Every bullet mark in the level.</summary>
    public static void ClearDecals() => SurfaceImpactsEmitter.Instance.ClearDecals();
}
