/*
 * Checks the scrolling list and its paged variant with rows of plain numbers, so that the number
 * in a row tells which item it holds. AddList or AddPaged puts the list into an area 500 high,
 * where a row and its gap take 50, so about ten rows are in sight. Position 1 of the scroll area
 * is the top and 0 the end. Paged tests get their items from SlowPages, whose answers come a
 * quarter of a second of game time later, so ui.Run decides which answers have arrived.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

public sealed class ListTests : IDisposable
{
    const float RowHeight = 46;   // and 4 between them

    readonly UiFixture ui = new();
    readonly NumberList list = new();
    readonly PagedNumberList paged = new();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Scrolling_reuses_the_same_rows_for_the_items_in_sight()
    {
        AddList();
        list.SetItems(Enumerable.Range(0, 10000));
        // Counted with inactive objects after the first filling; the same count after two long
        // jumps proves that rows are recycled, neither added nor destroyed.
        int objects = ui.World.FindComponents<Component>(includeInactive: true).Count;

        ScrollTo(5000);
        Assert.Contains(5000, Visible(list));
        Assert.DoesNotContain(4990, Visible(list));
        Assert.Equal(list.GetRows().Select(r => r.Index).Order(), list.GetRows().Select(r => r.Index));

        ScrollTo(0);
        Assert.Equal([0, 1, 2], Visible(list)[..3]);
        Assert.Equal(objects, ui.World.FindComponents<Component>(includeInactive: true).Count);
    }

    [Fact]
    public void A_list_that_is_filled_and_scrolled_at_once_shows_its_end()
    {
        AddList();
        list.SetItems(Enumerable.Range(0, 100));
        // No frame lies between filling and scrolling, so the position must hold although the
        // content has only just grown.
        list.Owner.Require<ScrollArea>().VerticalPosition = 0;
        ui.Step();
        Assert.Contains(99, Visible(list));
    }

    [Fact]
    public void The_bar_can_be_grabbed()
    {
        AddList();
        list.SetItems(Enumerable.Range(0, 100));
        ui.Step();
        ScrollArea area = list.Owner.Require<ScrollArea>();
        Rectangle bar = area.Bar!;
        ui.Input.MousePosition = bar.ToScreen(bar.Area.Center);
        ui.Step();
        ui.Input.Press();
        ui.Step();
        Assert.Equal(1, area.VerticalPosition, 0.01f);
        // Y grows upwards, so taking 240 away pulls the bar down, roughly half of the list's 500.
        ui.Input.MousePosition -= new System.Numerics.Vector2(0, 240);
        ui.Step();
        ui.Input.Release();
        ui.Step();
        Assert.InRange(area.VerticalPosition, 0.4f, 0.6f);
    }

    [Fact]
    public void Only_the_rows_that_come_into_sight_are_filled()
    {
        AddList();
        list.SetItems(Enumerable.Range(0, 100));
        ScrollTo(20);
        list.Bound.Clear();
        ScrollTo(23);
        // From row 20 to 23 the view moves by 150, so three rows leave and three come in; rows
        // that stay in sight must not be bound again.
        Assert.Equal(3, list.Bound.Count);
    }

    [Fact]
    public void Selecting_tells_the_old_row_and_then_the_new_one()
    {
        AddList();
        list.SetItems([10, 11, 12]);
        list.ItemSelected = item => list.Calls.Add($"selected {item}");
        list.ItemDeselected = item => list.Calls.Add($"deselected {item}");

        ui.Click(list.GetRows()[0].RowView.Owner);
        ui.Click(list.GetRows()[2].RowView.Owner);

        // The old row is told before the click on the new one is reported, and the overridden
        // method runs before the list's callback.
        Assert.Equal(["click 10", "selected 10", "off 10", "deselected 10", "click 12", "selected 12"], list.Calls);
        list.AppendItems([13]);
        Assert.Equal(2, list.SelectedIndex);
        // An item put in at the front would leave index 2 pointing at 11 instead of 12, so the
        // selection is dropped; appending moves nothing and keeps it.
        list.InsertItem(9, 0);
        Assert.Equal(-1, list.SelectedIndex);
    }

    [Fact]
    public void A_row_that_shows_nothing_any_more_is_never_selected()
    {
        AddList();
        list.SetItems([1, 2, 3]);
        list.UpdateItems([1]);
        list.SelectIndex(2);
        Assert.Equal(-1, list.SelectedIndex);
        Assert.Empty(list.Calls);
    }

    [Fact]
    public void An_empty_list_says_so_in_the_players_language()
    {
        AddList();
        list.SetItems([]);
        Assert.True(ui.Shows("Nothing here yet"));
        Localization.Language = "ru";
        Assert.True(ui.Shows("Пока пусто"));
        list.SetItems([1]);
        Assert.False(ui.Shows("Пока пусто"));
    }

    [Fact]
    public void Pages_come_until_the_window_is_full_and_then_with_scrolling()
    {
        var source = new SlowPages(45);
        AddPaged(source, pageSize: 4);

        ui.Run(2);
        int first = paged.Items.Count;
        // Ten rows fill the window, so at least three pages of 4 are needed; about seven answers
        // of a quarter second would fit into two seconds, so the limit of 20 shows that loading
        // stops by itself.
        Assert.InRange(first, 12, 20);
        ui.Run(1);
        Assert.Equal(first, paged.Items.Count);

        // The limit of 20 rounds lets a list that never reports its end fail at the comparison
        // instead of looping forever.
        for (int i = 0; i < 20 && !paged.EndReached; i++)
        {
            paged.Owner.Require<ScrollArea>().VerticalPosition = 0;
            ui.Run(0.5f);
        }

        Assert.Equal(Enumerable.Range(0, 45), paged.Items);
        int requests = source.Requests;
        ui.Run(1);
        Assert.Equal(requests, source.Requests);
    }

    [Fact]
    public void A_failed_page_comes_back_by_its_button_without_doubles()
    {
        var source = new SlowPages(30) { Failing = true };
        AddPaged(source, pageSize: 20);
        ui.Run(1);
        Assert.Equal(1, source.Requests);

        source.Failing = false;
        ui.Click("Try again");
        ui.Run(1);
        paged.Owner.Require<ScrollArea>().VerticalPosition = 0;
        ui.Run(1);
        Assert.Equal(Enumerable.Range(0, 30), paged.Items);
        // One failed request, page 0 again with 20 items, and page 1 with the last 10.
        Assert.Equal(3, source.Requests);
    }

    [Fact]
    public void A_page_that_comes_after_a_reload_is_dropped()
    {
        var source = new SlowPages(5);
        AddPaged(source, pageSize: 20);
        ui.Run(0.1f);
        // The first request has already taken 0 as its start, so its answer, due after the reload,
        // would bring 0 to 4.
        source.First = 100;
        paged.Reload();
        ui.Run(1);
        Assert.Equal([100, 101, 102, 103, 104], paged.Items);
    }

    [Fact]
    public void A_list_without_paging_only_empties_itself()
    {
        var source = new SlowPages(5);
        AddPaged(source, pageSize: 20);
        ui.Run(1);
        paged.PagingEnabled = false;
        paged.Reload();
        ui.Run(1);
        Assert.Empty(paged.Items);
        Assert.True(ui.Shows(LocalizedTerms.Common.EmptyList));
    }

    void AddList() => ui.Root.AddList("List", Rectangle.At(Corner.TopLeft, 0, 0, 300, 500), list, AddRow);

    void AddPaged(SlowPages source, int pageSize)
    {
        ui.Root.AddList("List", Rectangle.At(Corner.TopLeft, 0, 0, 300, 500), paged, AddRow);
        // The answers run as routines of the list, so the runner must be set before Reload asks
        // for the first page.
        source.Runner = paged;
        paged.SetPageSource(source, pageSize);
        paged.Reload();
    }

    static TextView AddRow(SceneObject parent)
    {
        SceneObject row = parent.AddRowGround("Row", RowHeight);
        row.AddText("Number", Rectangle.Fill(), "");
        return row.Add(new TextView());
    }

    void ScrollTo(int index)
    {
        Rectangle content = list.Owner.Require<ScrollArea>().Content!;
        // The view can travel content.Height - 500, and index * 50 + 1 is the way from the top:
        // for row 20 that is 1001, one unit into the row, so that row 19 is out of sight.
        list.Owner.Require<ScrollArea>().VerticalPosition = 1 - (((index * (RowHeight + 4)) + 1) / (content.Height - 500));
        ui.Step();
    }

    static int[] Visible(NumberList numbers) => [.. numbers.GetRows().Where(r => r.RowView.IsVisible).Select(r => r.Data)];

    sealed class NumberList : ScrollView<TextView, int>
    {
        public List<int> Bound { get; } = [];

        public List<string> Calls { get; } = [];

        protected override void BindRow(RowSlot<TextView, int> slot)
        {
            Bound.Add(slot.Data);
            slot.RowView.SetText($"{slot.Data}");
        }

        protected override void OnRowClicked(RowSlot<TextView, int> slot, PointerData? pointer) => Calls.Add($"click {slot.Data}");

        protected override void OnRowDeselected(RowSlot<TextView, int> slot) => Calls.Add($"off {slot.Data}");
    }

    sealed class PagedNumberList : PagingScrollView<TextView, int>
    {
        protected override void BindRow(RowSlot<TextView, int> slot) => slot.RowView.SetText($"{slot.Data}");

        protected override void OnRowClicked(RowSlot<TextView, int> slot, PointerData? pointer)
        {
        }

        protected override void OnRowDeselected(RowSlot<TextView, int> slot)
        {
        }
    }

    /// <summary>Answers after a quarter of a second.</summary>
    sealed class SlowPages(int count) : IPageSource<int>
    {
        public Component? Runner { get; set; }

        public int First { get; set; }

        public bool Failing { get; set; }

        public int Requests { get; private set; }

        public void LoadPage(int page, int pageSize, Action<int[]> loaded, Action<Exception> failed)
        {
            Requests++;
            // Start and failure are read here and passed on, since the body of an iterator runs
            // only later; changes to First or Failing touch later requests alone.
            Runner!.StartRoutine(Answer(First, Failing));

            IEnumerator<Wait> Answer(int first, bool fails)
            {
                yield return Wait.Seconds(0.25f);
                if (fails)
                    failed(new IOException("no answer"));
                else
                    loaded([.. Enumerable.Range(first, count).Skip(page * pageSize).Take(pageSize)]);
            }
        }

        public void RequestCount(Action<int> counted, Action<Exception> failed) => counted(count);
    }
}
