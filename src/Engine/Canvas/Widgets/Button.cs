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

    /// <summary>Acts as if the button had been clicked, if it can be used.</summary>
    public void Click()
    {
        if (Interactable && IsRunning)
            Clicked?.Invoke();
    }
}
