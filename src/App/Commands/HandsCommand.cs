/*
 * Poses weapons in hands and lays the pictures out on one sheet. The options are first unfolded
 * into a flat list of WeaponMoments: by weapon, then by skin, then by moment. Run then sets each
 * moment on one WeaponStage, lets the world settle, writes the caption and takes the picture.
 * SoundsSince compares neighbours in that list, so its order decides both the layout and the
 * captions.
 */
using System.Globalization;
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Commands;

/// <summary>Draws weapons in hands: a row for each weapon, a picture for each moment, under it what sounds since the one before.</summary>
static class HandsCommand
{
    const float FrameTime = 1f / 60;

    public static readonly Command Command = new(
        "hands",
        "hands WEAPON... --out FILE.png [--moments Idle,Reload:0.4] [--film Reload] [--pictures 12] [--columns 12] [--view TPS] [--side Tr] [--skins NAMES] [--detail 0] [--place pier-shade] [--size 480x270]",
        "draws weapons in hands (\"all\" of them, with \"all\" skins): single moments, or one action from its beginning to its end",
        Run);

    static Task<int> Run(Options options)
    {
        if (options.Plain.Count == 0)
            throw new UsageException($"Name weapons, or \"all\": {string.Join(", ", Enum.GetNames<WeaponId>())}.");
        string file = options.Text("out") ?? throw new UsageException("--out names the picture's file.");
        // Unfolded into an array before any window opens, so an unknown weapon is refused at once.
        WeaponMoment[] moments = [.. WeaponsOf(options).SelectMany(weapon => MomentsOf(options, weapon))];
        var (width, height) = ShotCommand.ParseSize(options.Text("size", "480x270"));
        // A film gets a row as long as its number of pictures. Otherwise AKR sets the length, with
        // its moments times its skins: Idle,Reload:0.4 without skins gives 2 columns.
        int columns = (int)options.Number("columns", options.Text("film") != null ? options.Number("pictures", 12) : MomentsOf(options, WeaponId.AKR).Count());

        FilmPlace? place = null;
        // Without --place the stage is built with null.
        if (options.Text("place") is { } name)
        {
            Dictionary<string, FilmPlace> places = Assets.Load<Dictionary<string, FilmPlace>>(FilmPlace.Path);
            if (!places.TryGetValue(name, out place))
                throw new UsageException($"--place is one of {string.Join(", ", places.Keys)}.");
        }

        GameScenes.Register();
        var log = new ConsoleLog();
        using var window = new GameWindow("Zandrove", width, height, visible: false);
        using var world = new World(new WorldOptions { Log = log });
        world.Drawing.Resize(width, height);
        // This and the caption are set by the scene's builder during LoadNow, and are null until
        // then.
        WeaponStage stage = null!;
        Text caption = null!;
        Scenes.Register("Hands", _ =>
        {
            VideoSettingsStore.Instance.Get();   // sets its own detail when it is made
            world.Drawing.Quality = world.Drawing.Quality with { DetailLevel = (int)options.Number("detail", 0) };
            stage = WeaponScene.Build(place);
            SceneObject canvas = new SceneObject("Caption").With(new Canvas());
            caption = canvas.AddText("Caption", Rectangle.At(Corner.TopLeft, 12, 8, 1200, 60), () => "", TextStyles.Title);
            caption.Shadow = Colors.Shadow;
        });
        world.Scenes.LoadNow("Hands");
        world.Step(FrameTime);

        var pictures = new List<Picture>();
        WeaponMoment? before = null;
        foreach (WeaponMoment moment in moments)
        {
            stage.Shown = moment;
            // A new weapon or action gets 40 steps, two thirds of a second, to come into its pose;
            // the next moment of the same action needs just 3. The first moment has none before it
            // and gets 40.
            int settling = before?.Weapon == moment.Weapon && before.Action == moment.Action ? 3 : 40;
            for (int i = 0; i < settling; i++)
                world.Step(FrameTime);
            // Written after the settling, when the stage holds this moment's weapon, and before
            // the step that draws it.
            caption.Value = $"{moment}  {SoundsSince(before, moment, stage.Weapon!)}";
            pictures.Add(window.StepToPicture(world, FrameTime));
            before = moment;
        }

        File.WriteAllBytes(file, PictureSheet.LayOut(pictures, columns).ToPng());
        return Task.FromResult(log.Errors == 0 ? 0 : 1);
    }

    /// <summary>
    /// "all" counts only when it is the sole word; beside other names it is looked up as a weapon.
    /// </summary>
    static IEnumerable<WeaponId> WeaponsOf(Options options) => options.Plain is ["all"]
        ? Enum.GetValues<WeaponId>()
        : options.Plain.Select(name => Enum.TryParse(name, out WeaponId id) ? id : throw new UsageException($"There is no weapon \"{name}\"."));

    /// <summary>
    /// One set of moments for each skin. --film takes precedence over --moments, and with neither
    /// the weapon is shown in Idle at time 0.
    /// </summary>
    static IEnumerable<WeaponMoment> MomentsOf(Options options, WeaponId weapon) => SkinsOf(options, weapon).SelectMany(skin =>
    {
        var usual = new WeaponMoment
        {
            Weapon = weapon,
            View = options.Choice("view", ViewMode.FPS),
            Side = options.Choice("side", Team.Ct),
            SkinId = skin,
        };
        if (options.Text("film") is { } film)
        {
            int count = (int)options.Number("pictures", 12);
            // Spreads the times evenly from 0 to 1 with both ends included: 12 pictures lie 1/11
            // apart.
            return Enumerable.Range(0, count).Select(i => usual with { Action = film, Time = i / (count - 1f) });
        }

        // "Reload:0.4" becomes the action Reload at time 0.4, and "Idle" gets time 0. The
        // invariant culture keeps the point as decimal sign on every machine.
        return options.Text("moments", "Idle").Split(',').Select(text => text.Split(':')).Select(parts => usual with
        {
            Action = parts[0],
            Time = parts.Length > 1 ? float.Parse(parts[1], CultureInfo.InvariantCulture) : 0,
        });
    });

    /// <summary>The plain look first, where all are asked for or none of the named ones fits.</summary>
    static IEnumerable<int> SkinsOf(Options options, WeaponId weapon)
    {
        string[] names = options.Text("skins", "").Split(',');
        // Names of other weapons' skins drop out here, so one --skins list can serve several
        // weapons.
        int[] skins = [.. SkinFile.Load().Skins.Where(s => s.WeaponId == weapon && (names is ["all"] || names.Contains(s.Name))).Select(s => s.Id)];
        // 0 is the plain look. A weapon that none of the names fits still gets its pictures, while
        // one with a match shows the named skins alone.
        return names is ["all"] || skins.Length == 0 ? [0, .. skins] : skins;
    }

    /// <summary>
    /// Names the events later than the moment before and up to this one. With times 0, 0.5 and 1,
    /// an event at 0.5 stands under the second picture and not again under the third. Where weapon
    /// or action changes, there is no stretch of time to compare, and the text is empty.
    /// </summary>
    static string SoundsSince(WeaponMoment? before, WeaponMoment now, WeaponController weapon)
    {
        if (before == null || before.Weapon != now.Weapon || before.Action != now.Action)
            return "";
        // Clips are found by the hash of action and weapon name together; an action without a clip
        // gives no sounds.
        WeaponAnimationClip? clip = Array.Find(weapon.AnimationParameters.AnimationClipList, c => c.SourceState == Animator.Hash(now.Action, now.Weapon.ToString()));
        return clip == null ? "" : string.Join(" ", clip.Events.Where(e => e.Time > before.Time && e.Time <= now.Time).Select(e => e.EventType));
    }
}
