using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Tells a <see cref="SlideView{TV, TM}"/> that one of its cells was clicked.</summary>
public sealed class SlideCellView : View, IPointerClick, IPointerEnter
{
    /// <summary>The item that the cell shows, or showed last.</summary>
    [NotCloned]
    public object? Data { get; set; }

    [NotCloned]
    public Action<PointerData, object?>? Clicked { get; set; }

    void IPointerEnter.OnPointerEnter(PointerData pointer) => AudioManager.Instance.PlayHover(pointer);

    void IPointerClick.OnPointerClick(PointerData pointer)
    {
        Clicked?.Invoke(pointer, Data);
        AudioManager.Instance.PlayClick();
    }
}
