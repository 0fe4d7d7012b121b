/*
 * Renders a contact sheet of soldiers being shot in one level, drawn in a hidden window. Run
 * registers a scene that builds the level, the camera and the pools of weapons and ragdolls, loads
 * it, and makes a WalkMap from a spawn zone. Then, for each soldier, ShotSoldiers finds a place
 * and shoots, and the world runs on in fixed steps while pictures are taken at the moments in
 * Frames. All pictures go into one file at the end, and errors in the log make the exit code 1.
 */
using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Shoots soldiers all over a level, and shows how they fall: a row for each, from the moment of the shot on.</summary>
static class FallsCommand
{
    const float FrameTime = 1f / 60;
    const int Width = 480, Height = 360;

    /// <summary>Sixtieths of a second after the shot.</summary>
    static readonly ImmutableArray<int> Frames = [0, 4, 8, 12, 16, 20, 24, 28, 32, 38, 46, 110];

    /// <summary>The part of each picture in which they fall.</summary>
    static readonly int[] Around = [100, 40, 280, 280];

    public static readonly Command Command = new(
        "falls", "falls LEVEL --out FILE.png [--count 8] [--seed 1] [--walls] [--metres 4]", "shows how soldiers fall who are shot anywhere in a level, or (--walls) close to something", Run);

    static Task<int> Run(Options options)
    {
        if (options.Plain.Count != 1)
            throw new UsageException("Name one level.");
        string file = options.Text("out") ?? throw new UsageException("--out names the picture's file.");
        // The same generator serves the search for places and the shots, so one more or one fewer
        // draw anywhere changes all soldiers after it, even with the same seed.
        var random = new Random((int)options.Number("seed", 1));
        var log = new ConsoleLog();
        using var window = new GameWindow("Zandrove", Width, Height, visible: false);
        using var world = new World(new WorldOptions { Log = log });
        world.Drawing.Resize(Width, Height);
        // Set by the scene's builder below, which runs during LoadNow; it must not be used before
        // that.
        Transform eyes = null!;
        Scenes.Register("Falls", _ =>
        {
            LevelObjects.Build(options.Plain[0]);
            Layers.SetUp(world.Physics);
            Camera camera = new SceneObject("Eyes").With(new MainCamera()).Add(new Camera { FieldOfView = 50, Grading = new ColorGrading() });
            eyes = camera.Transform;
            EffectsBootstrap.InitializeAll(camera, options.Plain[0]);
            WeaponManager.Instance.InitializeAll();
            FallenWeapons.Instance.CreatePool();
            RagdollManager.Instance.CreatePools(
                ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json"), ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json"), countPerKey: 1);
        });
        world.Scenes.LoadNow("Falls");
        world.Step(FrameTime);
        WalkMap map;
        // The spawn zones exist only once the scene is loaded, so the map can't be made earlier.
        using (world.Enter())
            map = new WalkMap(world, world.FindComponents<SpawnZone>()[0].Transform.Position);

        var pictures = new List<Picture>();
        for (int i = 0; i < options.Number("count", 8); i++)
        {
            Vector3 feet, shot;
            using (world.Enter())
                (feet, shot) = ShotSoldiers.FindPlace(map, eyes, random, options.Has("walls"), (float)options.Number("metres", 3.5));
            world.Step(FrameTime);
            world.Step(FrameTime);
            using (world.Enter())
                ShotSoldiers.Shoot(random, i, feet, shot);
            // Runs 111 steps, 0 to 110, and takes a picture at the 12 listed in Frames. Taking a
            // picture steps the world too, so time goes on evenly: the sixth picture, frame 20,
            // comes a third of a second after the first.
            for (int frame = 0; frame <= Frames[^1]; frame++)
            {
                if (Frames.Contains(frame))
                    pictures.Add(window.StepToPicture(world, FrameTime));
                else
                    world.Step(FrameTime);
            }

            // Another 90 / 60 = 1.5 seconds pass undrawn before the next soldier's place is
            // sought.
            for (int frame = 0; frame < 90; frame++)
                world.Step(FrameTime);
        }

        // The number of Frames is the number of columns, which gives each soldier a row; 8
        // soldiers make 96 pictures.
        File.WriteAllBytes(file, PictureSheet.LayOut(pictures, Frames.Length, Around).ToPng());
        return Task.FromResult(log.Errors == 0 ? 0 : 1);
    }
}
