using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Lets the player talk with their side while it is held.</summary>
public sealed class VoiceButton : HudButton
{
    /// <summary>A key that is still held when the player comes back to the window looks pressed anew within this time.</summary>
    const float SecondsOfHeldKeys = 0.2f;

    float secondsInWindow = float.PositiveInfinity;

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

    /// <summary>What is said to somebody else, beside the game, isn't for the match.</summary>
    public override void Update(float seconds)
    {
        secondsInWindow = World.Input.HasFocus ? secondsInWindow + seconds : 0;
        if (secondsInWindow == 0)
            Release();
        else if (secondsInWindow > SecondsOfHeldKeys)
            base.Update(seconds);
    }
}
