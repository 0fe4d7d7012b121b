using Quorvane.Engine;

namespace Quorvane.Zandrove.Friends;

/// <summary>Takes a click with the point where it happened, for a menu beside it.</summary>
public sealed class ClickArea : Component, IPointerClick
{
    public required Action<PointerData> Clicked { get; init; }

    void IPointerClick.OnPointerClick(PointerData pointer) => Clicked(pointer);
}
