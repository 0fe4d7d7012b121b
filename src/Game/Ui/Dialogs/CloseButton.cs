using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Closes a screen by a click on it, or by Escape while its screen is the topmost.</summary>
public sealed class CloseButton : View, IPointerClick, IBackHandler
{
    [NotCloned]
    public Action? CloseAction { get; set; }

    void IPointerClick.OnPointerClick(PointerData pointer)
    {
        CloseAction?.Invoke();
        AudioManager.Instance.PlayClick();
    }

    void IBackHandler.OnBack()
    {
        CloseAction?.Invoke();
        AudioManager.Instance.PlayBack();
    }
}
