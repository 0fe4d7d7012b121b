using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>The button of one screen in a <see cref="TabBar"/>.</summary>
public abstract class TabButton : View
{
    public abstract Button Button { get; }

    public abstract void SetSelected(bool selected);

    /// <summary>0 shows no number.</summary>
    public abstract void SetNotificationCount(int count);

    /// <summary>A mark without a number.</summary>
    public virtual void SetBadge(bool visible)
    {
    }
}
