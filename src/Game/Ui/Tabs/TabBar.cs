namespace Quorvane.Zandrove;

/// <summary>Switches between screens, one button each.</summary>
public class TabBar : View
{
    readonly Dictionary<ITab, TabButton> buttons = [];

    /// <summary>The open, selected screen. None at first.</summary>
    public ITab? Current { get; private set; }

    public void AddTab(TabButton button, ITab tab)
    {
        ArgumentNullException.ThrowIfNull(button);
        ArgumentNullException.ThrowIfNull(tab);
        buttons[tab] = button;
        tab.Init();
        button.SetSelected(false);
        button.Button.Clicked += () => OnClicked(tab);
        tab.NotificationCountChanged += ShowCounts;
        ShowCounts();
    }

    /// <summary>Opens a screen, once the current one agrees to be left. An overlay opens at once, above the current one.</summary>
    /// <returns>Whether it is open now: the player may have been asked, and stay.</returns>
    public Task<bool> Select(ITab tab)
    {
        ArgumentNullException.ThrowIfNull(tab);
        if (!tab.IsOverlay && !buttons.ContainsKey(tab))
            throw new ArgumentException($"{tab} was never added to {this}.", nameof(tab));
        if (tab == Current)
            return Task.FromResult(true);
        if (Current == null || tab.IsOverlay)
        {
            Activate(tab);
            return Task.FromResult(true);
        }

        var answered = new TaskCompletionSource<bool>();
        Current.RequestLeave(mayLeave =>
        {
            if (mayLeave && tab != Current)
            {
                CloseCurrent();
                Activate(tab);
            }

            answered.TrySetResult(mayLeave);
        });
        return answered.Task;
    }

    public void CloseCurrent()
    {
        if (Current == null)
            return;
        Current.Close();
        buttons[Current].SetSelected(false);
        Current = null;
    }

    public override void OnDestroyed()
    {
        foreach (ITab tab in buttons.Keys)
            tab.NotificationCountChanged -= ShowCounts;
    }

    /// <summary>A tab's button was clicked.</summary>
    protected virtual void OnClicked(ITab tab) => Select(tab);

    /// <summary>Marks a tab's button.</summary>
    protected void SetSelected(ITab tab, bool selected) => buttons[tab].SetSelected(selected);

    void Activate(ITab tab)
    {
        tab.Open();
        if (tab.IsOverlay)
            return;
        Current = tab;
        buttons[tab].SetSelected(true);
    }

    void ShowCounts()
    {
        foreach (var (tab, button) in buttons)
        {
            button.SetNotificationCount(tab.NotificationCount);
            button.SetBadge(tab.HasBadge);
        }
    }
}
