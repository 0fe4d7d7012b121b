using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove;

/// <summary>
/// Makes the dialogs of the game and holds them on a canvas above everything else, the newest on top. They go with their
/// scene.
/// </summary>
public sealed class Dialogs : LazySingleton<Dialogs>
{
    /// <summary>The same object in every dialog, so that a result identical to it means yes.</summary>
    public static DialogButton OkButton { get; } = new(static () => LocalizedTerms.Common.Ok);

    public static DialogButton CancelButton { get; } = new(static () => LocalizedTerms.Common.Cancel) { IsWayBack = true };

    public override void OnCreated() => Owner.Add(new Canvas { Order = CanvasOrder.Dialogs });

    /// <summary>A hidden dialog without title, content and buttons.</summary>
    public static Dialog Create() => Dialog.Build(Instance.Owner);

    /// <summary>A hidden dialog. Without buttons it shows that something is going on, until its owner hides it.</summary>
    public static Dialog Create(string title, string text, params ReadOnlySpan<DialogButton> buttons)
    {
        Dialog dialog = Create();
        dialog.Title = title;
        dialog.SetContentText(text);
        dialog.AddButtons(buttons);
        return dialog;
    }

    /// <summary>A hidden dialog with a picture in place of the text.</summary>
    public static Dialog Create(string title, Sprite image, params ReadOnlySpan<DialogButton> buttons)
    {
        Dialog dialog = Create();
        dialog.Title = title;
        dialog.SetContentImage(image);
        dialog.AddButtons(buttons);
        return dialog;
    }

    /// <summary>A hidden question with the answers <see cref="OkButton"/> and <see cref="CancelButton"/>.</summary>
    public static Dialog CreateConfirm(string title, string text) => Create(title, text, OkButton, CancelButton);

    /// <summary>A hidden question whose first answer says what will happen; the other is <see cref="CancelButton"/>.</summary>
    public static Dialog CreateConfirm(string title, string text, DialogButton yes) => Create(title, text, yes, CancelButton);

    /// <summary>Tells the player what is broken or lost, with one button that leads on. The game behind stays in sight.</summary>
    /// <param name="icon">What it is about; by default a warning.</param>
    /// <param name="button">By default it only closes the dialog.</param>
    public static Dialog ShowError(string title, string text, Icon? icon = null, DialogButton? button = null, Action? onClose = null)
    {
        Dialog dialog = Create(title, text, button ?? new DialogButton(static () => LocalizedTerms.Common.Ok));
        dialog.SetFailure(icon ?? Icons.Warning);
        dialog.ShowWithCallback(_ => onClose?.Invoke());
        return dialog;
    }

    /// <summary>Tells the player something until they have read it.</summary>
    public static Dialog ShowAlert(string title, string text, Action? onClose = null)
    {
        ArgumentNullException.ThrowIfNull(title);
        ArgumentNullException.ThrowIfNull(text);
        Dialog dialog = Create(title, text, new DialogButton(static () => LocalizedTerms.Common.Ok));
        dialog.ShowWithCallback(_ => onClose?.Invoke());
        return dialog;
    }

    /// <summary>Keeps the player from acting until the caller hides the dialog.</summary>
    public static Dialog ShowProgress(string title, string text)
    {
        Dialog dialog = Create(title, text);
        dialog.Show();
        return dialog;
    }
}
