using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>
/// Base of dialogs that have a layout of their own. When shown, one lies above all screens, as a <see cref="Dialog"/> does. Escape closes it by
/// its close button; without one, the dialog only keeps Escape from what lies behind.
/// </summary>
public abstract class BaseDialog : View, IBackHandler
{
    public CloseButton? CloseButton { get; set; }

    /// <summary>Overriders call the base first.</summary>
    public override void OnCreated()
    {
        if (CloseButton != null)
            CloseButton.CloseAction = OnCloseClicked;
    }

    public override void Show()
    {
        if (!IsVisible)
            AudioManager.Instance.PlayOpen();
        base.Show();
        Owner.SetParent(Dialogs.Instance.Owner, PoseChange.KeepLocal);
    }

    public override void Hide()
    {
        if (IsVisible)
            AudioManager.Instance.PlayClose();
        base.Hide();
    }

    void IBackHandler.OnBack()
    {
    }

    protected virtual void OnCloseClicked() => Hide();
}
