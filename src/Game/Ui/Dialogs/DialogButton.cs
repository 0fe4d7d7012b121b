namespace Quorvane.Zandrove;

/// <summary>One answer that a dialog offers. The object itself is the answer: compare it with <see cref="Dialog.Result"/>.</summary>
public sealed class DialogButton
{
    readonly Func<string> caption;

    public DialogButton(string text)
    {
        ArgumentNullException.ThrowIfNull(text);
        caption = () => text;
    }

    /// <summary>For a caption that is read anew in every language.</summary>
    public DialogButton(Func<string> caption)
    {
        ArgumentNullException.ThrowIfNull(caption);
        this.caption = caption;
    }

    public string Text => caption();

    /// <summary>Something is lost for good with this answer: its button is red.</summary>
    public bool IsLoss { get; init; }

    /// <summary>The answer that changes nothing, as <see cref="Dialogs.CancelButton"/> does. Escape stands for it.</summary>
    public bool IsWayBack { get; init; }
}
