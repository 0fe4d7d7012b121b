/*
 * Builds one row per entry of PlayerKeys.All and edits a working copy of the player's key choices,
 * which reaches the store only through SaveRoutine. A click on a row opens a dialog and remembers
 * the row in `asked`; Update then polls for a pressed key and hands it to Choose. Choose lets
 * PlayerKeys.Change swap the keys, and Show redraws the buttons from the result.
 */
using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>The tab that tells what each key does. A click on one asks for another.</summary>
public sealed class KeySettingsController : SettingsTabController<KeySettingsController>
{
    readonly Dictionary<Key, ButtonEx> buttons = [];
    /// <summary>
    /// Holds only keys that were changed; a usual key that is missing stands for itself, as KeyOf
    /// reads it. Empty therefore means the defaults.
    /// </summary>
    ImmutableDictionary<Key, Key> chosen = ImmutableDictionary<Key, Key>.Empty;
    Text note = null!;
    /// <summary>
    /// Not null only while a key is awaited; Update listens on that condition alone.
    /// </summary>
    Dialog? question;
    Key asked;

    public static KeySettingsController Add(SceneObject parent)
    {
        const float gap = 6, keyWidth = 116;
        KeySettingsController tab = parent.AddScreen(new KeySettingsController());
        SceneObject columns = SettingsColumn.Add(tab.Owner).AddElement("Columns", new Rectangle { FitHeight = true });
        columns.Add(new HorizontalLayout { Spacing = gap, Stretch = false, Alignment = Corner.TopLeft });
        // Rounded up, so the first column takes the odd row: 15 keys give 8 and 7, and the note
        // below fills the eighth place of the second column.
        int half = (PlayerKeys.All.Length + 1) / 2;
        SceneObject column = columns;
        for (int i = 0; i < PlayerKeys.All.Length; i++)
        {
            if (i % half == 0)
            {
                column = columns.AddElement("Column", new Rectangle { SizeDelta = new((Space.MenuColumn - gap) / 2, 0), FitHeight = true });
                column.Add(new VerticalLayout { Spacing = gap });
            }

            var (usual, meaning) = PlayerKeys.All[i];
            SceneObject row = column.AddSetting($"{usual}", meaning, keyWidth, SettingsColumn.LowRow);
            ButtonEx button = row.AddButton("Key", Rectangle.Fill(), PlayerKeys.NameOf(usual));
            button.Clicked += () => tab.Ask(usual, meaning());
            tab.buttons[usual] = button;
        }

        SceneObject place = column.AddElement("Note", Rectangle.Sized(0, SettingsColumn.LowRow));
        tab.note = place.AddText("Text", Rectangle.Fill(new Edges(20, 0, 14, 0)), "", TextStyles.Small, Colors.TextSoft);
        tab.note.Wrap = true;
        return tab;
    }

    public override void ResetToDefaults()
    {
        Show(ImmutableDictionary<Key, Key>.Empty);
        MarkChanged();
    }

    public override void Update(float seconds)
    {
        if (question == null)
            return;
        // Keys that aren't free, such as Key.None or Escape, leave the question open, and the next
        // frame looks again.
        Key pressed = World.Input.AnyPressedKey;
        if (!PlayerKeys.IsFree(pressed))
            return;
        question.Hide();
        question = null;
        Choose(pressed);
    }

    protected override void OnShow()
    {
        base.OnShow();
        Show(PlayerKeys.Valid(ControlsSettingsStore.Instance.Current.Keys));
    }

    protected override void OnHide()
    {
        question?.Hide();
        question = null;
    }

    /// <summary>
    /// Valid also drops entries that lead back to themselves: W to S and back to W leaves W=W and
    /// S=S in `chosen`, and an empty map is stored.
    /// </summary>
    protected override IEnumerator<Wait> SaveRoutine() =>
        ControlsSettingsStore.Instance.Save(ControlsSettingsStore.Instance.Current with { Keys = new Dictionary<Key, Key>(PlayerKeys.Valid(chosen)) });

    void Ask(Key usual, string meaning)
    {
        asked = usual;
        question = Dialogs.Create(LocalizedTerms.Keys.Ask.With(meaning), LocalizedTerms.Keys.Fixed, Dialogs.CancelButton);
        // However the dialog is answered, the callback ends the listening in Update.
        question.ShowWithCallback(_ => question = null);
    }

    void Choose(Key wanted)
    {
        if (wanted == KeyOf(asked))
            return;
        // Looked up before Show replaces `chosen`, because KeyOf reads it. If nobody holds the
        // wanted key, the default tuple comes back and its meaning is null.
        var (usual, meaning) = PlayerKeys.All.FirstOrDefault(entry => KeyOf(entry.Usual) == wanted);
        Show(PlayerKeys.Change(chosen, asked, wanted));
        MarkChanged();
        if (meaning != null)
            TellMoved(usual, meaning());
    }

    /// <summary>
    /// Also puts the note back to its usual text, so TellMoved has to come after it.
    /// </summary>
    void Show(ImmutableDictionary<Key, Key> keys)
    {
        chosen = keys;
        note.Value = LocalizedTerms.Keys.HowToChange;
        note.Color = Colors.TextSoft;
        foreach (var (usual, button) in buttons)
            button.Text!.Value = PlayerKeys.NameOf(KeyOf(usual));
    }

    /// <summary>The key that the player wants did this until now, and it got the one that is left.</summary>
    void TellMoved(Key usual, string meaning)
    {
        note.Value = LocalizedTerms.Keys.Moved.With(meaning, PlayerKeys.NameOf(KeyOf(usual)));
        note.Color = Colors.Text;
        buttons[usual].Owner.GetOrAdd<Pulse>().Scale(1.25f, 1, Motion.Announce, Motion.Arrive);
    }

    Key KeyOf(Key usual) => chosen.GetValueOrDefault(usual, usual);
}
