using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Gives the button on the same object the click sound.</summary>
public sealed class ButtonClickPlay : Component
{
    public override void OnCreated()
    {
        if (Get<Button>() is { } button)
            button.Clicked += static () => AudioManager.Instance.PlayClick();
    }
}
