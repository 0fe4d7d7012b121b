using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>
/// A question, a message or a busy box. While it is visible, nothing behind it can be clicked, typed into or left with
/// Escape. It is used once: hiding destroys it.
/// </summary>
public sealed partial class Dialog : View, IBackHandler, IConfirmHandler
{
    /// <summary>Most requests are answered sooner; then the player sees no box flash up.</summary>
    const float BusyDelay = 0.2f;

    readonly List<DialogButton> buttons = [];
    Action<DialogButton>? callback;
    Routine? waiting;
    bool isAnswered;
    bool hasFailure;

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

    /// <summary>The first one is the one that the player most likely wants. It stands at the right.</summary>
    public void AddButton(DialogButton button)
    {
        buttons.Add(button);
        ButtonEx made;
        if (buttons.Count == 1)
        {
            made = row.AddButton("Button", Rectangle.Sized(0, 0, grow: 1), () => button.Text, button.IsLoss ? ButtonLook.Danger : ButtonLook.Primary);
            made.Text!.Style = TextStyles.Tab;
        }
        else
        {
            made = row.AddFittedButton("Button", () => button.Text, button.IsLoss ? ButtonLook.Danger : ButtonLook.Normal, height: ButtonHeight);
            made.Owner.SiblingIndex = 0;
        }

        made.Clicked += () => Press(button);
        row.Active = true;
        progress.Active = false;
        title.Alignment = content.Alignment = Corner.Left;
        if (buttons.Count > 2)
            panel.Width += MoreForButton;
    }

    /// <summary>Shows at the left what the dialog is about.</summary>
    public void SetThing(Sprite thing, Color color)
    {
        const float width = 238, gap = 8;
        SceneObject side = AddSide(width, Color.Blend(Colors.Card, color, 0.2f));
        side.AddImage("Glow", Rectangle.Fill(-0.3f * width), Parts.Glow, color.WithAlpha(0.8f));
        side.AddImage("Picture", Rectangle.Fill(gap), thing).KeepProportions = true;
    }

    /// <summary>A red tile at the left: something is broken, or lost.</summary>
    public void SetFailure(Icon icon)
    {
        hasFailure = true;
        const float width = 104, iconSize = 52, panelWidth = 560, above = 30, buttonHeight = 48;
        SceneObject side = AddSide(width, Colors.Danger);
        side.AddFacets(width, 216);
        side.AddImage("Icon", Rectangle.At(Corner.Center, 0, 0, iconSize, iconSize), icon, Colors.Text);
        panel.Width = panelWidth;
        row.Get<Rectangle>()!.Height = above + buttonHeight;
        row.Require<HorizontalLayout>().Padding = new Edges(0, 0, 0, above);
        title.Style = TextStyles.Question with { Size = 26 };
    }

    /// <summary>The backdrop's darkness. Without it the dialog still takes every click.</summary>
    public void SetBackgroundVisible(bool visible) => backdrop.Color = visible ? BackdropColor : Color.Clear;

    SceneObject AddSide(float width, Color ground)
    {
        Rectangle place = Rectangle.Along(Side.Left, width);
        place.IgnoresLayout = true;
        SceneObject side = panel.Owner.AddImage("Side", place, null, ground).Owner;
        side.SiblingIndex = 0;
        side.Add(new Mask());
        panel.Width += width;
        var lines = panel.Owner.Require<VerticalLayout>();
        lines.Padding = lines.Padding with { Left = width + Space.Wide };
        return side;
    }

    public override void Show()
    {
        panel.Owner.Require<OpeningMotion>().Delay = buttons.Count == 0 ? BusyDelay : 0;
        base.Show();
        World.Canvases.FocusedField?.Unfocus();
        if (hasFailure)
            AudioManager.Instance.PlayError();
        else if (buttons.Count > 0)
            AudioManager.Instance.PlayOpen();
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
        try
        {
            callback?.Invoke(Result!);
            yield return Wait.Frame;
        }
        finally
        {
            Hide();   // also when the answer came to nothing: nobody could close the dialog any more
        }
    }

    public override void Hide()
    {
        if (!this.Exists())
            return;   // its scene is gone already
        base.Hide();
        if (buttons.Count > 0)
            AudioManager.Instance.PlayClose();
        World.Destroy(Owner);
    }

    /// <summary>Escape stands for the answer that changes nothing. A dialog without one only keeps Escape from what lies behind.</summary>
    void IBackHandler.OnBack()
    {
        if (buttons.Count > 0)
            AudioManager.Instance.PlayBack();
        if (buttons.Find(static button => button.IsWayBack) is { } wayBack)
            Press(wayBack);
        else if (buttons is [var only])
            Press(only);
    }

    /// <summary>Enter stands for the first answer, unless something is lost with it, or it is the way back: nobody gives up a wait with Enter.</summary>
    void IConfirmHandler.OnConfirm()
    {
        if (buttons is not [{ IsLoss: false, IsWayBack: false } first, ..])
            return;
        AudioManager.Instance.PlayClick();
        Press(first);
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
