using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>The files that every match needs. Read early, on other threads, they cost no time when a match begins.</summary>
public static class MatchFiles
{
    /// <summary>
    /// For a program that leads into a match: the files are read while its window opens, before there is a world. One that is wrong says so
    /// where it is needed.
    /// </summary>
    public static Task ReadAtStart() => Task.WhenAll(Task.Run(static () => LevelCatalog.All), Task.Run(ReadPlayers), Task.Run(ReadWeapons));

    /// <summary>Only for a game that is played: a simulated run would stand still meanwhile.</summary>
    /// <param name="levels">Where the match may be, if that is known.</param>
    public static void ReadAhead(IEnumerable<LevelDefinition> levels)
    {
        if (World.Current.Options.RealTime == null)
            return;
        Background background = World.Current.Background;
        foreach (LevelDefinition level in levels)
            background.Run(() => LevelObjects.Read(level.Name)).Forget();
        background.Run(ReadPlayers).Forget();
        background.Run(ReadWeapons).Forget();
        QualityLevel quality = VideoSettingsStore.Instance.MaterialQuality;
        if (World.Current.Drawing.IsShown)
            ReadLooks(background, quality).Forget();
    }

    /// <summary>For a search, which learns last where the match will be: the way there begins with a picture of the level.</summary>
    /// <param name="levels">None for all of the mode.</param>
    public static void ReadPreviewsAhead(IReadOnlyCollection<LevelDefinition> levels, GameMode mode)
    {
        foreach (LevelDefinition level in levels.Count > 0 ? levels : LevelCatalog.ForMode(mode.Name))
            level.PreviewImage.Texture.ReadAhead();
    }

    /// <summary>
    /// What the screens of a match show of sides and weapons. Pictures are read when they are first seen, and again when nobody has seen them
    /// for a while, and would come a moment after what is around them: nobody stood on the sides' cards, and a magazine had no gun.
    /// </summary>
    public static void ReadPicturesAhead()
    {
        TeamSelectView.ReadPicturesAhead();
        foreach (string file in Assets.Files(PlayerCharacters.Folder, ".json"))
            Assets.Load<Texture>(Assets.Load<PlayerCharacters>(file).FacesPath).ReadAhead();
        foreach (WeaponId id in WeaponResources.AllWeaponIds)
            WeaponResources.LoadParameters(id).Sprites.ReadAhead();
    }

    /// <summary>
    /// What sleeves, weapons and screens are covered with, what burns in a level, and what appears over the fight. The first life or look would
    /// begin with a long frame without it.
    /// </summary>
    static async Task ReadLooks(Background background, QualityLevel quality)
    {
        Texture?[] covers = await background.Run(() =>
        {
            _ = Parts.Facets;
            Texture?[] read = [CharacterKeys.LoadArmsMaterial(quality).Texture, WeaponResources.LoadDefaultMaterial((int)quality)?.Texture, LevelFlames.Atlas, .. HudPictures.All];
            foreach (Texture? cover in read)
                cover?.MakeSmallerCopies();
            return read;
        });
        foreach (Texture? cover in covers)
        {
            if (cover != null)
                World.Current.Drawing.Prepare(cover);
        }
    }

    static void ReadPlayers()
    {
        foreach (string file in Assets.Files(PlayerCharacters.Folder, ".json"))
            CharacterKeys.LoadCharacterModels(Assets.Load<PlayerCharacters>(file));
        var config = Assets.Load<PlayerBodyAnimConfig>(PlayerBodyAnimConfig.Path);
        Assets.Load<AnimatorAsset>(config.CharacterAnimator);
        Assets.Load<AnimatorAsset>(config.ArmsAnimator);
        Assets.Load<BotSkills>(BotSkills.Path);

        // How the view moves, and in which colours, when somebody dies or appears.
        Assets.Load<Dictionary<string, CameraMove>>(CameraMove.Path);
        var colors = Assets.Load<ScreenEffectParams>(ScreenEffectParams.Path);
        Assets.Load<Texture>(colors.Spawn.Grading);
        Assets.Load<Texture>(colors.Explosion.Grading);
    }

    static void ReadWeapons()
    {
        foreach (WeaponId id in WeaponResources.AllWeaponIds)
        {
            WeaponResources.LoadParameters(id);
            WeaponResources.LoadAnimationParameters(id);
            WeaponResources.LoadNearestLodMeshes(id, WeaponLodGroup.FirstPersonLayer, 0);
            WeaponResources.LoadNearestLodMeshes(id, WeaponLodGroup.ThirdPersonLayer, 0);
        }
    }
}
