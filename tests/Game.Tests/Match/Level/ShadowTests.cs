/*
 * Draws the same view of a soldier in sight three times: with all shadows, with hidden ones left
 * out, and with the soldier's own shadow off. The first pair tells how many pixels the leaving out
 * costs, the second how many the shadow covers at all.
 */
using System.Numerics;
using Quorvane.Engine;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Level;

/// <summary>Shadows of fighters behind walls are left out. One who stands in sight and has none seems to float.</summary>
[Collection("Window")]
public class ShadowTests
{
    const int Views = 60;

    [Fact]
    public void Whoever_stands_in_the_sun_throws_a_shadow_though_hidden_ones_are_left_out()
    {
        using var town = new SoldierInTown();
        int thrown = 0, missing = 0;
        for (int view = 0; view < Views; view++)
        {
            town.Move(mostDistance: 12, isInSight: true);
            town.Eyes.Transform.LookAt(town.Soldier.Transform.Position + new Vector3(0, 0.7f, 0));
            town.World.Step(1 / 60f);

            Picture all = Draw(leaveOut: false);
            missing += PictureDifferences.Count(all, Draw(leaveOut: true));
            town.SetShadow(false);
            thrown += PictureDifferences.Count(all, Draw(leaveOut: false));
            // The shadow must be back before the next view, or its first picture would have none
            // to compare.
            town.SetShadow(true);
        }

        Assert.True(thrown > 500, $"Shadows cover {thrown} pixels of {Views} views.");
        // With 1000 pixels in shadow, up to 199 may differ.
        Assert.True(missing < thrown / 5, $"{missing} pixels differ where {thrown} are in shadows.");

        Picture Draw(bool leaveOut)
        {
            town.World.Drawing.LeavesOutHidden = leaveOut;
            return town.Window.StepToPicture(town.World, 1 / 60f);
        }
    }
}
