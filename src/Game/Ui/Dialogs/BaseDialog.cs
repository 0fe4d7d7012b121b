using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Base of dialogs that have a layout of their own. When shown, one lies above everything else on its canvas.</summary>
public abstract class BaseDialog : View
{
    SceneObject? canvasRoot;

    public CloseButton? CloseButton { get; set; }

    /// <summary>Overriders call the base first.</summary>
    public override void OnCreated()
    {
        canvasRoot = Owner.FindCanvas()?.Owner;
        if (CloseButton != null)
            CloseButton.CloseAction = OnCloseClicked;
    }

    public override void Show()
    {
        base.Show();
        if (canvasRoot.Exists())
            Owner.SetParent(canvasRoot, PoseChange.KeepLocal);
    }

    protected virtual void OnCloseClicked() => Hide();
}
