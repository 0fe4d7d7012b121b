using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Settings.Controls;

/// <summary>The tab that tells what each key does. A click on one asks for another.</summary>
public sealed class KeySettingsController : SettingsTabController<KeySettingsController>
{
    readonly Dictionary<Key, ButtonEx> buttons = [];
    ImmutableDictionary<Key, Key> chosen = ImmutableDictionary<Key, Key>.Empty;
    Dialog? question;
    Key asked;

    public static KeySettingsController Add(SceneObject parent)
    {
        const float gap = 6, keyWidth = 116;
        KeySettingsController tab = parent.AddScreen(new KeySettingsController());
        SceneObject columns = SettingsColumn.Add(tab.Owner).AddElement("Columns", new Rectangle { FitHeight = true });
        columns.Add(new HorizontalLayout { Spacing = gap, Stretch = false, Alignment = Corner.TopLeft });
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

        return tab;
    }

    public override void ResetToDefaults() => Show(ImmutableDictionary<Key, Key>.Empty);

    public override void Update(float seconds)
    {
        if (question == null)
            return;
        Key pressed = World.Input.AnyPressedKey;
        if (!PlayerKeys.IsFree(pressed))
            return;
        question.Hide();
        question = null;
        Show(PlayerKeys.Change(chosen, asked, pressed));
    }

    protected override void OnShow()
    {
        base.OnShow();
        chosen = ControlsSettingsStore.Instance.Current.Keys.ToImmutableDictionary();
        ShowNames();
    }

    protected override void OnHide()
    {
        question?.Hide();
        question = null;
    }

    protected override IEnumerator<Wait> SaveRoutine() =>
        ControlsSettingsStore.Instance.Save(ControlsSettingsStore.Instance.Current with { Keys = new Dictionary<Key, Key>(PlayerKeys.Valid(chosen)) });

    void Ask(Key usual, string meaning)
    {
        asked = usual;
        question = Dialogs.Create(LocalizedTerms.Keys.Ask.With(meaning), LocalizedTerms.Keys.Fixed, Dialogs.CancelButton);
        question.ShowWithCallback(_ => question = null);
    }

    void Show(ImmutableDictionary<Key, Key> keys)
    {
        chosen = keys;
        ShowNames();
        MarkChanged();
    }

    void ShowNames()
    {
        foreach (var (usual, button) in buttons)
            button.Text!.Value = PlayerKeys.NameOf(chosen.GetValueOrDefault(usual, usual));
    }
}
