/*
 * Lists each term of the default language beside its text in the current one. Fill turns the keys
 * into "Category/Term" strings and gives them to TermList, which looks up the translation only
 * when it binds a row. A click copies the key, so a term found by reading can be searched for.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>All texts of the game in the chosen language, to read them as a player would.</summary>
static class TermsPage
{
    public static void Fill(SceneObject page)
    {
        var terms = new TermList();
        SceneObject panel = page.AddPanel("Terms", Rectangle.Fill());
        panel.AddList("List", Rectangle.Fill(Space.Medium), terms, TermRow.Add, Space.Hair);
        // The ordinal order compares character codes, so the list keeps its order whatever the
        // language.
        terms.SetItems(Localization.TableOf(Localization.DefaultLanguage).Keys.Select(k => $"{k.Category}/{k.Term}").Order(StringComparer.Ordinal));
    }

    sealed class TermList : ScrollView<TermRow, string>
    {
        protected override void BindRow(RowSlot<TermRow, string> slot)
        {
            slot.RowView.Key!.Value = slot.Data!;
            // Line breaks become spaces because a row has room for one line; what is too long ends
            // in dots.
            slot.RowView.Translation!.Value = LocalizedTerms.Get(slot.Data!).ReplaceLineEndings(" ");
        }

        protected override void OnRowClicked(RowSlot<TermRow, string> slot, PointerData? pointer) => World.Input.Clipboard = slot.Data!;

        protected override void OnRowDeselected(RowSlot<TermRow, string> slot)
        {
        }
    }

    sealed class TermRow : View
    {
        public Text? Key { get; set; }

        public Text? Translation { get; set; }

        public static TermRow Add(SceneObject parent)
        {
            SceneObject row = parent.AddRowGround("Term", 28);
            // The key takes the left 28 percent of the row, the translation the rest. Both anchors
            // must change together.
            Text key = row.AddText("Key", Rectangle.Between(new(0, 0), new(0.28f, 1), new Edges(Space.Small, 0)), "", TextStyles.Small, Colors.TextSoft);
            Text translation = row.AddText("Text", Rectangle.Between(new(0.28f, 0), new(1, 1), new Edges(Space.Small, 0)), "");
            key.Overflow = translation.Overflow = TextOverflow.Dots;
            return row.Add(new TermRow { Key = key, Translation = translation });
        }
    }
}
