namespace Quorvane.Engine;

/// <summary>Does something when it is clicked.</summary>
public class Button : Selectable, IPointerClick
{
    public event Action? Clicked;

    public virtual void OnPointerClick(PointerData pointer) => Press();

    /// <summary>As with a click. A button that can't be seen or used now does nothing.</summary>
    public void Press()
    {
        if (Interactable && Owner.ActiveInHierarchy)
            Clicked?.Invoke();
    }
}
