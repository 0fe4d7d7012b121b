using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Stands in the empty scene that took the place of one that could not be built, and tries again when the player wants to.</summary>
public static class SceneFailureDialog
{
    static readonly DialogButton Retry = new(static () => LocalizedTerms.Common.Retry);

    /// <summary>Shows the dialog whenever it happens in this world.</summary>
    public static void Watch(World world) => world.Scenes.ReplacingFailed += Show;

    static void Show(SceneLoad load)
    {
        string scene = load.Scene.Name;
        Dialog dialog = Dialogs.Create(LocalizedTerms.Errors.LoadFailed, LocalizedTerms.Errors.SomethingWentWrong, Retry);
        dialog.ShowWithCallback(_ => load.Scene.World.Scenes.Load(scene));
    }
}
