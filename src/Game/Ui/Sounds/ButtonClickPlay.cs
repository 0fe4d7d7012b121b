using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Gives the button on the same object its sounds: a click, and a softer one when the pointer reaches it.</summary>
public sealed class ButtonClickPlay : Component, IPointerEnter
{
    public override void OnCreated()
    {
        if (Get<Button>() is { } button)
            button.Clicked += static () => AudioManager.Instance.PlayClick();
    }

    void IPointerEnter.OnPointerEnter(PointerData pointer)
    {
        if (Get<Button>() is { Interactable: true })
            AudioManager.Instance.PlayHover(pointer);
    }
}
