using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Base of every screen of the menu. A screen's class is its own type argument, so that each has one instance, which anybody
/// can reach.
/// </summary>
public abstract class TabController<T> : Component, ITab
    where T : TabController<T>
{
    static readonly SharedComponent<T> Shared = new();

    public event Action<bool>? VisibilityChanged;

    public event Action? NotificationCountChanged;

    /// <summary>The screen, from its <see cref="Init"/> until it is destroyed.</summary>
    public static T? Instance => Shared.Current;

    public bool IsOpen { get; private set; }

    public virtual bool IsOverlay => false;

    public virtual int NotificationCount => 0;

    public virtual bool HasBadge => false;

    public virtual bool HasTabsAtTop => false;

    /// <summary>
    /// Registers the screen and creates everything below it, which stays hidden. Overriders call the base first and then
    /// wire their buttons and lists.
    /// </summary>
    public virtual void Init()
    {
        Shared.Store((T)this);
        CreateHidden();
    }

    /// <summary>Shows the screen; one that is open is shown afresh.</summary>
    public virtual void Open()
    {
        if (Instance == null)
            return;
        Owner.Active = true;
        OnShow();
        IsOpen = true;
        RaiseVisibilityChanged();
    }

    public virtual void Close()
    {
        if (Instance == null)
            return;
        OnHide();
        Owner.Active = false;
        IsOpen = false;
        RaiseVisibilityChanged();
    }

    public virtual void ShowStart()
    {
    }

    public virtual void RequestLeave(Action<bool> answer) => answer(true);

    public override void OnDestroyed()
    {
        if (IsOpen)
            OnDestroyedWhileOpen();
        VisibilityChanged = null;
        NotificationCountChanged = null;
        Shared.Forget(this);
    }

    /// <summary>
    /// Shows the object for no time at all, and whatever hides it. What was never created doesn't hear of its end: a screen in a place that
    /// nobody opens would stay in memory, with the whole menu.
    /// </summary>
    void CreateHidden()
    {
        var hidden = new List<SceneObject>();
        for (SceneObject? item = Owner.Parent; item != null; item = item.Parent)
        {
            if (!item.Active)
                hidden.Add(item);
        }

        Owner.Active = true;
        foreach (SceneObject above in hidden)
            above.Active = true;
        foreach (SceneObject above in hidden)
            above.Active = false;
        Owner.Active = false;
    }

    /// <summary>Fills the screen's views. Its object is active already.</summary>
    protected abstract void OnShow();

    /// <summary>Drops and cancels what the screen holds. Its object is still active.</summary>
    protected abstract void OnHide();

    protected virtual void OnDestroyedWhileOpen() => OnHide();

    protected virtual void RaiseNotificationCountChanged() => NotificationCountChanged?.Invoke();

    protected virtual void RaiseVisibilityChanged() => VisibilityChanged?.Invoke(IsOpen);
}
