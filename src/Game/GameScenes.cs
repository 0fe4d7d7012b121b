using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>All scenes of the game and its tools, by the names under which they are loaded.</summary>
public static class GameScenes
{
    /// <summary>Call once before the first world exists.</summary>
    public static void Register()
    {
        Tools.GalleryScene.Register();
        Tools.StageScene.Register();
        Scenes.Register(SceneNames.Game, Match.GameManager.BuildScene);
        Menu.MainScene.Register();
        Menu.WelcomeScene.Register();
        Match.Level.LevelScenes.Register();
        Tools.WeaponScene.Register();
        Tools.FallenWeaponsScene.Register();
        Tools.StartScene.Register();
        Tools.VoiceTesting.Register();
        Tools.MatchScreens.Register();
    }
}
