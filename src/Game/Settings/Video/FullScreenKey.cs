using Quorvane.Engine;

namespace Quorvane.Zandrove.Settings.Video;

/// <summary>F11 or Alt and Enter, as in most programs: from the window to the whole screen and back, wherever the player is.</summary>
public sealed class FullScreenKey : Component
{
    public static void Install()
    {
        var keys = new SceneObject("FullScreenKey");
        keys.SurviveSceneChange();
        keys.Add(new FullScreenKey());
    }

    public override void Update(float seconds)
    {
        Input input = World.Input;
        if (input.WentDown(Key.F11) || (input.WentDown(Key.Enter) && input.IsDown(Key.LeftAlt)))
            Store().Forget();
    }

    /// <summary>The screen changes at once; a disk that is full only forgets it.</summary>
    async Task Store()
    {
        VideoSettingsStore store = VideoSettingsStore.Instance;
        store.SetFullScreen(!store.Current.FullScreen);
        await CoroutineAwaiter.AwaitRoutine(store.Save(store.Current));
    }
}
