using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Tells a list that one of its rows was clicked.</summary>
public sealed class ScrollViewRow : Component, IPointerClick
{
    [NotCloned]
    public Action<PointerData>? Clicked { get; set; }

    void IPointerClick.OnPointerClick(PointerData pointer)
    {
        Clicked?.Invoke(pointer);
        AudioManager.Instance.PlayClick();
    }
}
