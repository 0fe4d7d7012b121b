using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>
/// A question, a message or a busy box. While it is visible, nothing behind it can be clicked, typed into or left with
/// Escape. It is used once: hiding destroys it.
/// </summary>
public sealed partial class Dialog : View, IBackHandler
{
    /// <summary>Most requests are answered sooner; then the player sees no box flash up.</summary>
    const float BusyDelay = 0.2f;

    readonly List<DialogButton> buttons = [];
    Action<DialogButton>? callback;
    Routine? waiting;
    bool isAnswered;

    /// <summary>The button that was pressed, also after the dialog has closed. Null before, and for a dialog that ended unanswered.</summary>
    public DialogButton? Result { get; private set; }

    public string Title
    {
        get => title.Value;
        set => title.Value = value;
    }

    public void SetContentText(string text)
    {
        content.Value = text;
        content.Owner.Active = text.Length > 0;
        picture.Owner.Active = false;
    }

    /// <summary>Shows a picture in its own size.</summary>
    public void SetContentImage(Sprite image)
    {
        picture.Sprite = image;
        picture.Owner.Active = true;
        content.Owner.Active = false;
    }

    public void AddButtons(ReadOnlySpan<DialogButton> added)
    {
        foreach (DialogButton button in added)
            AddButton(button);
    }

    /// <summary>The first one is the one that the player most likely wants.</summary>
    public void AddButton(DialogButton button)
    {
        buttons.Add(button);
        ButtonLook look = buttons.Count == 1 ? ButtonLook.Primary : ButtonLook.Normal;
        row.AddButton("Button", Rectangle.Sized(ButtonWidth, Space.Control, grow: 1), () => button.Text, look).Clicked += () => Press(button);
        row.Active = true;
        progress.Active = false;
        if (buttons.Count > 2)
            panel.Width += ButtonWidth + Space.Small;
    }

    /// <summary>The backdrop's darkness. Without it the dialog still takes every click.</summary>
    public void SetBackgroundVisible(bool visible) => backdrop.Color = visible ? BackdropColor : Color.Clear;

    public override void Show()
    {
        panel.Owner.Require<OpeningMotion>().Delay = buttons.Count == 0 ? BusyDelay : 0;
        base.Show();
        World.Canvases.FocusedField?.Unfocus();
    }

    /// <summary>Shows the dialog and calls back with the pressed button.</summary>
    public void ShowWithCallback(Action<DialogButton> callback)
    {
        ArgumentNullException.ThrowIfNull(callback);
        this.callback = callback;
        Show();
        WaitForCallback();
    }

    /// <summary>A scene that is being built isn't there yet: its dialogs begin to wait when it shows them.</summary>
    public override void OnEnabled() => WaitForCallback();

    /// <summary>
    /// Shows the dialog and ends when it has been answered and has gone; read <see cref="Result"/> then. A dialog that
    /// somebody hides, or that goes with its scene, ends unanswered.
    /// </summary>
    public IEnumerator<Wait> WaitForResult()
    {
        Show();
        while (this.Exists() && Result == null)
            yield return Wait.Frame;
        if (!this.Exists())
            yield break;
        isAnswered = true;
        callback?.Invoke(Result!);
        yield return Wait.Frame;
        Hide();
    }

    public override void Hide()
    {
        if (!this.Exists())
            return;   // its scene is gone already
        base.Hide();
        World.Destroy(Owner);
    }

    /// <summary>Escape stands for the answer that changes nothing. A dialog without one only keeps Escape from what lies behind.</summary>
    void IBackHandler.OnBack()
    {
        if (buttons.Contains(Dialogs.CancelButton))
            Press(Dialogs.CancelButton);
        else if (buttons is [var only])
            Press(only);
    }

    void WaitForCallback()
    {
        if (callback != null && Owner.ActiveInHierarchy && waiting is not { IsDone: false })
            waiting = StartRoutine(WaitForResult());
    }

    void Press(DialogButton button)
    {
        if (!isAnswered)
            Result = button;
    }
}
