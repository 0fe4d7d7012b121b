using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Inventory;

/// <summary>A screen that lies over everything in the menu as a dialog. The newest lies on top, and Escape closes it.</summary>
public abstract class DialogScreen<T> : TabController<T>
    where T : DialogScreen<T>
{
    public override bool IsOverlay => true;

    /// <summary>Only a request that runs keeps the player here.</summary>
    protected virtual bool MayClose => true;

    /// <summary>What the dialog is for, if that is one thing: Enter presses it.</summary>
    protected virtual ButtonEx? Main => null;

    /// <param name="thingWidth">0 for a dialog without a thing at its left.</param>
    protected static DialogFrame AddFrame(SceneObject parent, T screen, float width, float height, float thingWidth = 0)
    {
        ArgumentNullException.ThrowIfNull(screen);
        DialogFrame frame = parent.AddDialogFrame(typeof(T).Name, width, height, thingWidth);
        frame.Root.Add(screen);
        frame.Root.Add(new Guard { CloseButton = frame.Close, Closing = screen.Leave, Confirming = () => screen.Main?.Press() });
        return frame;
    }

    public override void Open()
    {
        Owner.SiblingIndex = int.MaxValue;
        base.Open();
    }

    protected void Leave()
    {
        if (MayClose)
            Close();
    }

    /// <summary>Says to the rest of the menu that a dialog is open.</summary>
    sealed class Guard : BaseDialog, IConfirmHandler
    {
        public required Action Closing { get; init; }

        public required Action Confirming { get; init; }

        void IConfirmHandler.OnConfirm() => Confirming();

        protected override void OnCloseClicked() => Closing();
    }
}
