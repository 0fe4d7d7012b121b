using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Tools;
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
        using var window = new GameWindow("test", 256, 144, visible: false);
        using var world = new World();
        using World.Scope scope = world.Enter();
        LevelObjects.Build("square");

        // The picture has few rows, so it must be narrow for near fighters to be as large in it as in a window.
        Camera eyes = new SceneObject("Eyes").Add(new Camera { FieldOfView = 9 });
        SceneObject soldier = FightStage.PlaceSoldier(new FilmSoldier { Model = "ct_trooper", Position = default });
        foreach (Renderer renderer in soldier.GetAllBelow<Renderer>())
            renderer.CastsShadow = false;
        SkinnedMeshRenderer body = soldier.GetBelow<SkinnedMeshRenderer>()!;
        ModelMesh simpler = body.FarMesh!;
        world.Step(1 / 60f);
        IReadOnlyList<Vector3> places = new WalkMap(world, LevelFile.Read("square").SpawnZones[0].Centre).Places;

        var random = new WorldRandom(5);
        int changed = 0;
        for (int view = 0; view < Views;)
        {
            Vector3 eye = places[random.Range(0, places.Count)] + new Vector3(0, 1.62f, 0), place = places[random.Range(0, places.Count)];
            if (Vector3.Distance(eye, place) is < 4 or > 20 || IsClear(eye, place + Vector3.UnitY))
                continue;
            soldier.Transform.Position = place;
            Vector3[] seen = [.. body.BendPositions().Where((_, i) => i % 20 == 0).Where(corner => IsClear(eye, corner))];
            if (seen.Length == 0)
                continue;
            view++;
            eyes.Transform.Position = eye;
            eyes.Transform.LookAt(seen[0]);
            changed += PictureDifferences.Count(Draw(simpler), Draw(null));
        }

        Assert.True(changed < Views, $"{changed} pixels of {Views} half hidden fighters are drawn simply.");

        bool IsClear(Vector3 eye, Vector3 point) => !world.Physics.CastLine(eye, point, out _, (int)Layers.BulletMask);

        Picture Draw(ModelMesh? simplerMesh)
        {
            body.FarMesh = simplerMesh;
            return window.StepToPicture(world, 0);
        }
    }
}
