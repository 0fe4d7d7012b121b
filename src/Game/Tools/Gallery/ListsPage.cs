/*
 * Builds three columns of lists that share the row PersonRow: one filled at once, one fed through
 * a page source, and one left empty. The two private classes tell their base views how to fill and
 * mark a row. The paged list and the second button share one source, whose IsBroken the button
 * turns on and off.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>A list of ten thousand, one that comes in pages over a line that can be cut, and an empty one.</summary>
static class ListsPage
{
    public static void Fill(SceneObject page)
    {
        // The loader is static and also set by MenuPartsPage, so the page built last decides. It
        // is set before any row is made.
        AvatarImage.Loader = SamplePeople.LoadAvatar;
        page.Add(new HorizontalLayout { Spacing = Space.Medium });

        var long10000 = new PersonList();
        page.AddColumn("Long", "10,000 players").AddList("List", Rectangle.Sized(0, 0, grow: 1), long10000, PersonRow.Add);
        long10000.SetItems(SamplePeople.Make(0, 10000));

        var source = new SamplePeople(90);
        var paged = new PagedPersonList();
        SceneObject column = page.AddColumn("Paged", "In pages");
        column.AddList("List", Rectangle.Sized(0, 0, grow: 1), paged, PersonRow.Add);
        // The source must be known before Reload asks it for people.
        paged.SetPageSource(source, 20);
        paged.Reload();
        SceneObject buttons = column.AddElement("Buttons", Rectangle.Sized(0, Space.Control));
        buttons.Add(new HorizontalLayout { Spacing = Space.Small });
        buttons.AddButton("Reload", Rectangle.Sized(0, 0, grow: 1), "Reload", null, Icons.Refresh).Clicked += paged.Reload;
        ButtonEx line = buttons.AddButton("Line", Rectangle.Sized(0, 0, grow: 1), "Cut the line");
        // Only flips the source and the caption, which names what the next click does. Nothing is
        // loaded until the list asks again, as with Reload.
        line.Clicked += () =>
        {
            source.IsBroken = !source.IsBroken;
            line.Text!.Value = source.IsBroken ? "Mend the line" : "Cut the line";
        };

        page.AddColumn("Empty", "Empty").AddList("List", Rectangle.Sized(0, 0, grow: 1), new PersonList(), PersonRow.Add);
    }

    sealed class PersonList : ScrollView<PersonRow, VornPlayer>
    {
        /// <summary>
        /// Passes the selection along with the person, so a view that is bound anew doesn't keep
        /// the mark of the person before.
        /// </summary>
        protected override void BindRow(RowSlot<PersonRow, VornPlayer> slot) => slot.RowView.Show(slot.Data!, slot.Selected);

        protected override void OnRowClicked(RowSlot<PersonRow, VornPlayer> slot, PointerData? pointer) => slot.RowView.SetSelected(true);

        protected override void OnRowDeselected(RowSlot<PersonRow, VornPlayer> slot) => slot.RowView.SetSelected(false);
    }

    sealed class PagedPersonList : PagingScrollView<PersonRow, VornPlayer>
    {
        protected override void BindRow(RowSlot<PersonRow, VornPlayer> slot) => slot.RowView.Show(slot.Data!, slot.Selected);

        protected override void OnRowClicked(RowSlot<PersonRow, VornPlayer> slot, PointerData? pointer) => slot.RowView.SetSelected(true);

        protected override void OnRowDeselected(RowSlot<PersonRow, VornPlayer> slot) => slot.RowView.SetSelected(false);
    }
}
