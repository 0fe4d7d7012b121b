/*
 * Renders each named place of the menu's world data to a JPEG in the output folder. Run checks the
 * names, the folder option and the size before it opens a window, then has Take build, settle and
 * draw each place in turn. The places share one hidden window but not a world. The exit code is 1
 * if an error was logged, even when the pictures were written.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Takes the pictures that the menu shows: its world before that is loaded, and the cards of modes.</summary>
static class StillsCommand
{
    const float FrameTime = 1f / 60;

    /// <summary>Pictures are taken larger and shrunk: no machine draws smoother edges.</summary>
    const int Finer = 2;

    const int Quality = 92;

    const float SettlingSeconds = 1;

    public static readonly Command Command = new(
        "stills",
        "stills PLACE... --out FOLDER [--size 1920x1080] [--empty]",
        "takes pictures of places of assets/data/menu-world.json, such as the menu shows; --empty: without people",
        Run);

    static Task<int> Run(Options options)
    {
        Dictionary<string, MenuWorldData> places = MenuWorldData.Load();
        if (options.Plain.Count == 0 || options.Plain.Any(name => !places.ContainsKey(name)))
            throw new UsageException($"Name some of {string.Join(", ", places.Keys)}.");
        string folder = options.Text("out") ?? throw new UsageException("--out names the folder for the pictures.");
        var (width, height) = ShotCommand.ParseSize(options.Text("size", "1920x1080"));
        Directory.CreateDirectory(folder);

        var log = new ConsoleLog();
        // With 1920x1080 asked for, the window is 3840x2160: four drawn pixels go into each saved
        // one.
        using var window = new GameWindow("Zandrove", width * Finer, height * Finer, visible: false);
        foreach (string name in options.Plain)
        {
            // The copy made by "with" leaves the loaded place as it was.
            MenuWorldData place = options.Has("empty") ? places[name] with { People = [] } : places[name];
            File.WriteAllBytes(Path.Combine(folder, $"{name}.jpg"), Take(window, place, log).Resized(width, height).ToJpeg(Quality));
        }

        return Task.FromResult(log.Errors == 0 ? 0 : 1);
    }

    static Picture Take(GameWindow window, MenuWorldData place, ConsoleLog log)
    {
        // A new world for each place keeps the people and objects of one out of the next picture.
        // It is entered because the objects below are created without naming a world.
        using var world = new World(new WorldOptions { Log = log });
        using World.Scope scope = world.Enter();
        world.Drawing.Resize(window.Width, window.Height);
        LevelObjects.Build(place.Level);
        Camera camera = new SceneObject("Eyes").Add(new Camera { FieldOfView = place.FieldOfView });
        camera.Transform.Position = place.Eye;
        camera.Transform.LookAt(place.Target);
        foreach (MenuPersonData person in place.People)
            StandingSoldier.Place(person);
        foreach (HangingWeaponData weapon in place.Weapons)
            StandingSoldier.PlaceWeapon(weapon.Weapon, weapon.SkinId).Transform.SetPose(weapon.At, Rotations.FromAngles(weapon.Angles));
        // About 60 steps pass without a picture being taken. The picture then comes from one step
        // more.
        for (float time = 0; time < SettlingSeconds; time += FrameTime)
            world.Step(FrameTime);
        return window.StepToPicture(world, FrameTime);
    }
}
