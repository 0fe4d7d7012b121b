using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Lets the player talk with their side while it is held.</summary>
public sealed class VoiceButton : HudButton
{
    public Action? TalkPressed
    {
        get => Pressed;
        set => Pressed = value;
    }

    public Action? TalkReleased
    {
        get => Released;
        set => Released = value;
    }

    protected override Key? Key => Engine.Key.V;

    public static VoiceButton Add(SceneObject parent) => AddPlace(parent, "Voice", Icons.Microphone, 3).Add(new VoiceButton());
}
