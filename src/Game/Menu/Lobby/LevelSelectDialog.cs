/*
 * Asks which levels to play, with a card for each. Add builds the hidden dialog once; Ask then
 * stores the callback, replaces the cards and shows it. Button and confirmation both lead to
 * Apply, which hands over the names, while Hide alone closes the dialog without an answer.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Friends;

/// <summary>Lets the lobby's leader choose where to play. At least one level stays chosen.</summary>
public sealed class LevelSelectDialog : View, IConfirmHandler
{
    readonly List<LevelSelectItemView> items = [];
    SceneObject row = null!;
    Action<string[]>? callback;

    /// <summary>Hidden. It leaves the sidebar in sight.</summary>
    public static LevelSelectDialog Add(SceneObject parent)
    {
        const float left = Space.MenuLeft, right = 24, gap = 17;
        SceneObject root = new SceneObject("Levels", parent, active: false).With(Rectangle.Fill());
        root.Add(new Image { Color = Colors.Shade.WithAlpha(0.84f) });
        root.AddText("Title", Rectangle.At(Corner.TopLeft, left, 20, 600, 44), static () => LocalizedTerms.Lobby.ChooseMaps, TextStyles.Screen);
        var dialog = new LevelSelectDialog { row = root.AddElement("Cards", Rectangle.Fill(new Edges(left, 100, right, 80))) };
        dialog.row.Add(new HorizontalLayout { Spacing = gap });
        ButtonEx apply = root.AddButton("Apply", Rectangle.At(Corner.BottomRight, right, 24, 370, 56), static () => LocalizedTerms.Lobby.ChooseThese, ButtonLook.Primary);
        apply.Text!.Style = TextStyles.Button with { Size = 20 };
        apply.Clicked += dialog.Apply;
        root.AddEscape("Close", Rectangle.At(Corner.TopRight, right, 31, 0, 0)).CloseAction = dialog.Hide;
        return root.Add(dialog);
    }

    /// <param name="selected">Names of the levels that are chosen now. None stands for all.</param>
    /// <param name="chosen">Gets the new names, none for all. Not called when the player closes the dialog.</param>
    public void Ask(IReadOnlyList<LevelDefinition> levels, IReadOnlyCollection<string> selected, Action<string[]> chosen)
    {
        ArgumentNullException.ThrowIfNull(levels);
        ArgumentNullException.ThrowIfNull(selected);
        ArgumentNullException.ThrowIfNull(chosen);
        callback = chosen;
        // Cards of an earlier question would otherwise stand beside the new ones and be counted
        // with them.
        Clear();
        foreach (LevelDefinition level in levels)
            items.Add(LevelSelectItemView.Add(row, level, selected.Count == 0 || selected.Contains(level.Name), MayToggle));
        Show();
    }

    public override void Hide()
    {
        base.Hide();
        Clear();
    }

    void IConfirmHandler.OnConfirm() => Apply();

    /// <summary>
    /// A card asks before it changes, so the count still includes it: of two selected cards one may
    /// go (2 &gt; 1), a single one may not.
    /// </summary>
    bool MayToggle(bool becomesSelected) => becomesSelected || items.Count(static item => item.IsSelected) > 1;

    void Apply()
    {
        // Read before Hide, which destroys the cards and empties the list.
        string[] names = [.. items.Where(static item => item.IsSelected).Select(static item => item.Level.Name)];
        // With five cards, three selected give three names, and all five give an empty array.
        if (names.Length == items.Count)
            names = [];
        // Hidden first, so that a callback which calls Ask again keeps its new cards.
        Hide();
        callback?.Invoke(names);
    }

    void Clear()
    {
        foreach (LevelSelectItemView item in items)
            World.Destroy(item.Owner);
        items.Clear();
    }
}
