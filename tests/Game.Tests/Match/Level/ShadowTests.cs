using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Tools;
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
        using var window = new GameWindow("test", 256, 144, visible: false);
        using var world = new World();
        using World.Scope scope = world.Enter();
        LevelObjects.Build("square");
        Camera eyes = new SceneObject("Eyes").Add(new Camera());
        SceneObject soldier = FightStage.PlaceSoldier(new FilmSoldier { Model = "ct_trooper", Position = default });
        world.Step(1 / 60f);
        IReadOnlyList<Vector3> places = new WalkMap(world, LevelFile.Read("square").SpawnZones[0].Centre).Places;

        var random = new WorldRandom(5);
        int thrown = 0, missing = 0;
        for (int view = 0; view < Views; view++)
        {
            Vector3 eye = places[random.Range(0, places.Count)] + new Vector3(0, 1.62f, 0), place;
            do
                place = places[random.Range(0, places.Count)];
            while (Vector3.Distance(eye, place) is < 4 or > 12 || world.Physics.CastLine(eye, place + Vector3.UnitY, out _, (int)Layers.BulletMask));
            soldier.Transform.Position = place;
            eyes.Transform.Position = eye;
            eyes.Transform.LookAt(place + new Vector3(0, 0.7f, 0));
            world.Step(1 / 60f);

            Picture all = Draw(leaveOut: false);
            missing += PictureDifferences.Count(all, Draw(leaveOut: true));
            SetShadow(false);
            thrown += PictureDifferences.Count(all, Draw(leaveOut: false));
            SetShadow(true);
        }

        Assert.True(thrown > 500, $"Shadows cover {thrown} pixels of {Views} views.");
        Assert.True(missing < thrown / 5, $"{missing} pixels differ where {thrown} are in shadows.");

        Picture Draw(bool leaveOut)
        {
            world.Drawing.LeavesOutHidden = leaveOut;
            return window.StepToPicture(world, 1 / 60f);
        }

        void SetShadow(bool isThrown)
        {
            foreach (Renderer renderer in soldier.GetAllBelow<Renderer>())
                renderer.CastsShadow = isThrown;
        }
    }
}
