namespace Quorvane.Zandrove;

/// <summary>A screen as a <see cref="TabBar"/> sees it. Screens derive from <see cref="TabController{T}"/>.</summary>
public interface ITab
{
    /// <summary>Raised when <see cref="NotificationCount"/> or <see cref="HasBadge"/> may have changed.</summary>
    event Action? NotificationCountChanged;

    /// <summary>Raised after the screen was opened (true) or closed (false).</summary>
    event Action<bool>? VisibilityChanged;

    bool IsOpen { get; }

    /// <summary>The screen opens over the current one, which stays open and selected.</summary>
    bool IsOverlay { get; }

    /// <summary>The number on the screen's button; 0 shows none.</summary>
    int NotificationCount { get; }

    /// <summary>A mark without a number on the screen's button.</summary>
    bool HasBadge => false;

    /// <summary>The screen has tabs of its own along its upper edge, where messages would cover them.</summary>
    bool HasTabsAtTop => false;

    /// <summary>Called once, when the screen is added.</summary>
    void Init();

    void Open();

    void Close();

    /// <summary>Another click on the button of the open screen leads back to where it begins, if it has gone on from there.</summary>
    void ShowStart()
    {
    }

    /// <summary>Asks whether the screen may be left. The answer comes now or later, for example after a dialog.</summary>
    void RequestLeave(Action<bool> answer);
}
