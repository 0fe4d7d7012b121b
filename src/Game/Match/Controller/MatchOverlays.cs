using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Settings;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The menu's messages and settings over a running match. Most matches never need them, so each is made when it is first opened.
/// </summary>
public sealed class MatchOverlays : Component
{
    SceneObject? canvas;

    public required PauseView PauseView { get; init; }

    public required PauseButton PauseButton { get; init; }

    /// <summary>Called when the settings open and close.</summary>
    public required Action SettingsSeen { get; init; }

    /// <summary>They lead back to the pause menu, which is only switched off meanwhile: nothing else shall think that the match goes on.</summary>
    public void OpenSettings()
    {
        SettingsController screen = SettingsController.Instance ?? Prepare(SettingsController.Add(Canvas), isOpen =>
        {
            PauseView.Owner.Active = !isOpen;
            SettingsSeen();
        });
        screen.Open();
    }

    /// <summary>They lead back to the match.</summary>
    public void OpenMessages()
    {
        MessagesController screen = RequireMessages();
        PauseView.Hide();
        screen.Open();
    }

    public MessagesController RequireMessages() => MessagesController.Instance ?? Prepare(MessagesController.Add(Canvas), isOpen => PauseButton.SetVisible(!isOpen));

    SceneObject Canvas => canvas ??= new SceneObject("Overlays").With(new Canvas { Order = CanvasOrder.Overlays });

    static T Prepare<T>(T screen, Action<bool> whenSeen)
        where T : TabController<T>
    {
        screen.Owner.Add(new WantsCursor());
        screen.Init();
        screen.VisibilityChanged += whenSeen;
        return screen;
    }
}
