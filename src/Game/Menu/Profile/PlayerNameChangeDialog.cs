/*
 * Lets the player type a name and hands it to whoever has set Confirmed. The caller puts the
 * present name in with SetName, sets Confirmed and then calls Show. Save and the end of editing
 * both lead to Confirm, while Cancel and cancelled editing only hide the dialog.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Profile;

/// <summary>Asks what the player wants to be called.</summary>
public sealed class PlayerNameChangeDialog : BaseDialog
{
    /// <summary>The services take no longer name.</summary>
    const int MostLetters = 32;

    TextField field = null!;

    /// <summary>Gets the new name.</summary>
    [NotCloned]
    public Action<string>? Confirmed { get; set; }

    public static PlayerNameChangeDialog Add(SceneObject parent)
    {
        const float width = 520, height = 216, margin = 28;
        DialogFrame frame = parent.AddDialogFrame("Rename", width, height);
        SceneObject panel = frame.Panel;
        panel.AddText("Title", Rectangle.At(Corner.TopLeft, margin, 24, 420, 38), static () => LocalizedTerms.Profile.RenameTitle, TextStyles.Title);
        TextField field = panel.AddTextField("Name", Rectangle.Along(Side.Top, 56, 78, margin));
        field.Content!.Style = new TextStyle(24, FontWeight.Bold, 1.2f);
        field.CharacterLimit = MostLetters;
        SceneObject row = panel.AddElement("Buttons", Rectangle.Along(Side.Bottom, 44, 22, margin));
        row.Add(new HorizontalLayout { Spacing = Space.Small });
        ButtonEx cancel = row.AddButton("Cancel", Rectangle.Sized(120, 0), static () => LocalizedTerms.Common.Cancel);
        ButtonEx save = row.AddButton("Save", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Common.Save, ButtonLook.Primary);
        var dialog = new PlayerNameChangeDialog { CloseButton = frame.Close, field = field };
        cancel.Clicked += dialog.Hide;
        save.Clicked += dialog.Confirm;
        field.EditingEnded += _ => dialog.Confirm();
        field.EditingCanceled += dialog.Hide;
        return frame.Root.Add(dialog);
    }

    public void SetName(string name) => field.Value = name;

    public override void Show()
    {
        base.Show();
        // Comes after the base has shown the dialog, so that the field is on screen when it takes
        // the focus.
        field.Focus();
    }

    void Confirm()
    {
        // A name of nothing but blanks leaves the dialog open, and " Ann " is passed on as "Ann".
        string name = field.Value.Trim();
        if (!IsVisible || name.Length == 0)
            return;
        // Hides before it reports. A click on Save can also end the editing, and the second call
        // then stops at IsVisible instead of sending the name twice.
        Hide();
        Confirmed?.Invoke(name);
    }
}
