using System.Numerics;
using Quorvane.Engine;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Level;

/// <summary>Fighters of whom a wall leaves only an arm or the head to be seen must look like those in the open.</summary>
[Collection("Window")]
public class HalfHiddenTests
{
    const int Views = 60;

    [Fact]
    public void Near_fighters_keep_their_shape_when_only_a_part_of_them_shows()
    {
        using var town = new SoldierInTown();

        // The picture has few rows, so it must be narrow for near fighters to be as large in it as in a window.
        town.Eyes.FieldOfView = 9;
        town.SetShadow(false);
        SkinnedMeshRenderer body = town.Soldier.GetBelow<SkinnedMeshRenderer>()!;
        ModelMesh simpler = body.FarMesh!;
        int changed = 0;
        for (int view = 0; view < Views;)
        {
            town.Move(mostDistance: 14, isInSight: false);
            Vector3[] seen = [.. body.BendPositions().Where((_, i) => i % 20 == 0).Where(town.Sees)];
            if (seen.Length == 0)
                continue;
            view++;
            town.Eyes.Transform.LookAt(seen[0]);
            changed += PictureDifferences.Count(Draw(simpler), Draw(null));
        }

        Assert.True(changed < Views, $"{changed} pixels of {Views} half hidden fighters are drawn simply.");

        Picture Draw(ModelMesh? simplerMesh)
        {
            body.FarMesh = simplerMesh;
            return town.Window.StepToPicture(town.World, 0);
        }
    }
}
