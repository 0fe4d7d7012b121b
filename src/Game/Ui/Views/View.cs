using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Base of every screen, panel, dialog, row and HUD element. It is visible while its object's own switch is on, whether or
/// not everything above it is; nothing else is remembered.
/// </summary>
public class View : Component
{
    /// <summary>Raised after the view came (true) or went (false) through <see cref="Show"/> and <see cref="Hide"/>.</summary>
    public event Action<bool>? VisibilityChanged;

    public bool IsVisible => Owner.Active;

    /// <summary>Where the view lies on its canvas.</summary>
    public Rectangle Rectangle => Owner.Require<Rectangle>();

    public virtual void Show()
    {
        if (IsVisible)
            return;
        Owner.Active = true;
        OnVisibilityChanged(true);
    }

    public virtual void Hide()
    {
        if (!IsVisible)
            return;
        Owner.Active = false;
        OnVisibilityChanged(false);
    }

    public void SetVisible(bool visible)
    {
        if (visible)
            Show();
        else
            Hide();
    }

    protected virtual void OnVisibilityChanged(bool visible) => VisibilityChanged?.Invoke(visible);
}
