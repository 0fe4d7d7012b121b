namespace Quorvane.Engine;

/// <summary>Does something when it is clicked.</summary>
public class Button : Selectable, IPointerClick
{
    public event Action? Clicked;

    public virtual void OnPointerClick(PointerData pointer)
    {
        if (Interactable)
            Clicked?.Invoke();
    }
}
