namespace Quorvane.Engine;

// A component gets the calls whose interfaces it has. Each call goes to the topmost element under the pointer, or to the
// nearest object above it in the hierarchy that has such a component; all of them on that object are called.

public interface IPointerDown
{
    void OnPointerDown(PointerData pointer);
}

/// <summary>Comes to whoever got the press, wherever the pointer is now.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerData pointer);
}

/// <summary>Pressed and released on the same element, without dragging something else meanwhile.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerData pointer);
}

public interface IPointerEnter
{
    void OnPointerEnter(PointerData pointer);
}

public interface IPointerExit
{
    void OnPointerExit(PointerData pointer);
}

/// <summary>The calls of a drag: whoever wants the beginning or the end has this too.</summary>
public interface IDrag
{
    void OnDrag(PointerData pointer);
}

public interface IBeginDrag : IDrag
{
    void OnBeginDrag(PointerData pointer);
}

public interface IEndDrag : IDrag
{
    void OnEndDrag(PointerData pointer);
}

public interface IWheel
{
    /// <summary>See <see cref="PointerData.Wheel"/>.</summary>
    void OnWheel(PointerData pointer);
}

/// <summary>Gets the release of Escape while it is the topmost such element: a dialog's, not that of the screen behind it.</summary>
public interface IBackHandler
{
    void OnBack();
}

/// <summary>Gets Enter while nobody types, if it or something in it would get Escape: what lies behind a dialog hears neither.</summary>
public interface IConfirmHandler
{
    void OnConfirm();
}
