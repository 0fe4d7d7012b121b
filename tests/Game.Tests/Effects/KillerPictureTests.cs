/*
 * Makes the killer's picture twice in equal scenes, once calm and once with a rifle trace and a
 * muzzle flash emitted before every frame, and requires the two to match in every pixel. Take
 * builds the scene, steps it a sixtieth of a second at a time until the focus routine is done, and
 * returns what the picture then shows.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Match.Level;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

[Collection("Window")]
public class KillerPictureTests
{
    /// <summary>A streak hung in the air beside the killer for as long as their picture stood there.</summary>
    [Fact]
    public void No_shot_is_left_in_a_killers_picture()
    {
        Picture calm = Take(areShotsFired: false), fight = Take(areShotsFired: true);
        Assert.Equal(0, PictureDifferences.Count(calm, fight));
    }

    static Picture Take(bool areShotsFired)
    {
        using var window = new GameWindow("test", 320, 180, visible: false);
        using var test = new TestWorld();
        test.World.Drawing.Resize(320, 180);
        Camera eyes = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera());
        EffectsBootstrap.InitializeAll(eyes, "square");
        Transform killer = new SceneObject("Killer").Transform, muzzle = new SceneObject("Muzzle").Transform;
        (killer.Position, muzzle.Position) = (new Vector3(0, -1, 8), new Vector3(-2, 0.5f, 7));
        RawImage picture = new SceneObject("Screen").With(new Canvas()).AddElement("Picture", Rectangle.Fill()).Add(new RawImage());
        var focus = eyes.Owner.Add(new PlayerFocusEffect());
        Routine flight = focus.StartRoutine(focus.Run(killer, picture));
        int changed = 0;
        while (!flight.IsDone)
        {
            if (areShotsFired)
            {
                // The line runs from x -2 to 2 at about z 7, one unit nearer than the killer at z
                // 8, so it passes in front of them.
                BulletTraceEmitter.Instance.Emit(muzzle.Position, new Vector3(2, 0.6f, 7), BulletTraceType.Rifle, Team.Tr, isThirdPerson: true, collimatorView: false);
                MuzzleFlashEmitter.Instance.Emit(MuzzleFlashType.RifleType1, muzzle, Team.Tr, isFirstPerson: false);
            }

            changed = Math.Max(changed, window.StepToPicture(test.World, 1 / 60f).Pixels.Distinct().Count());
        }

        // Keeps the comparison from passing on effects that were never drawn: some frame of the
        // shooting run must have held more than 10 distinct colours. The calm run skips this.
        Assert.True(!areShotsFired || changed > 10, "Nobody saw the shots.");
        return picture.Texture!.Picture;
    }
}
