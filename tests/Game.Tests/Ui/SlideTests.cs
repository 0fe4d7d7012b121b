/*
 * Checks a grid that shows its items page by page, with items handed over directly (Words) or with
 * pages fetched from Source (LoadedWords). Add gives the grid a width of 220 with cells of 100,
 * which makes two columns, and the height a test chooses sets the rows. The tests initialise Words
 * before they fill it, while LoadedWords gets its source and then Reload. Source waits on the
 * world's clock, so ui.Run decides when a page arrives.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

public sealed class SlideTests : IDisposable
{
    readonly UiFixture ui = new();

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_grid_shows_whole_pages_and_what_is_left()
    {
        Words slides = Add(new Words(), height: 360);
        slides.Initialize();
        Assert.Equal(6, slides.PageSize);
        slides.SetItems(Make(14));
        // 14 items make pages of 6, 6 and 2, numbered from 0, so 5 lies past the end and the last
        // page, 2, is shown.
        slides.GoTo(5);
        Assert.Equal(["12", "13"], Visible(slides));
        Assert.True(ui.Shows("Items: 14"));
        Assert.Equal((true, false), (slides.PreviousButton!.Interactable, slides.NextButton!.Interactable));
        slides.ReplaceItem("new", item => item == "13");
        Assert.Equal(["12", "new"], Visible(slides));
        slides.Clear();
        Assert.True(ui.Shows(LocalizedTerms.Common.EmptyList));
    }

    [Fact]
    public void A_grid_lower_than_a_row_has_one()
    {
        Words slides = Add(new Words(), height: 60);
        slides.Initialize();
        // No whole row of 100 fits into 60, but one is kept, with its two columns.
        Assert.Equal(2, slides.PageSize);
    }

    [Fact]
    public void A_wider_window_shows_more_and_keeps_the_place()
    {
        Words slides = Add(new Words(), height: 360);
        slides.Initialize();
        slides.SetItems(Make(40));
        slides.GoTo(3);
        Assert.Equal("18", Visible(slides)[0]);
        slides.Rectangle.Width = 560;
        ui.Step(2);
        // Five columns and three rows now fit. Item 18, which led page 3 of six each, lies on page
        // 18 / 15 = 1, and that page starts at 15.
        Assert.Equal(15, slides.PageSize);
        Assert.Equal("15", Visible(slides)[0]);
    }

    [Fact]
    public void Pages_are_loaded_once_and_when_they_are_reached()
    {
        var source = new Source(14);
        LoadedWords slides = Add(new LoadedWords(), height: 360);
        slides.SetPageSource(source);
        slides.Reload();
        ui.Run(0.5f);
        ui.Click(slides.NextButton!.Owner);
        ui.Run(0.5f);
        Assert.Equal(["6", "7", "8", "9", "10", "11"], Visible(slides));
        ui.Click(slides.PreviousButton!.Owner);
        ui.Click(slides.NextButton.Owner);
        // Going back and forward again asks nothing anew, since pages already fetched are kept.
        Assert.Equal([0, 1], source.Pages);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_load_that_ends_without_a_page_leaves_a_way_on(bool isCancelled)
    {
        var source = new Source(14);
        LoadedWords slides = Add(new LoadedWords(), height: 360);
        slides.SetPageSource(source);
        slides.Reload();
        ui.Run(0.5f);
        // Source reads Failure only after its delay, so it must stay set until the run is over.
        source.Failure = isCancelled ? new OperationCanceledException() : new IOException("no line");
        ui.Click(slides.NextButton!.Owner);
        ui.Run(0.5f);
        source.Failure = null;
        // A cancelled load is no error and leaves the log alone; a real failure is logged once.
        Assert.Equal(isCancelled ? 0 : 1, ui.Log.TakeErrors("no line"));

        // A cancelled load shows the page before it; a failed one its button.
        Assert.Equal(isCancelled ? 6 : 0, Visible(slides).Length);
        if (isCancelled)
            ui.Click(slides.NextButton.Owner);
        else
            ui.Click("Try again");
        ui.Run(0.5f);
        // After a cancel, Next leads on to page 1, which starts at 6; Try again begins with page
        // 0.
        Assert.Equal(isCancelled ? "6" : "0", Visible(slides)[0]);
    }

    [Fact]
    public void A_reload_during_a_load_shows_only_its_own_items()
    {
        var source = new Source(3);
        LoadedWords slides = Add(new LoadedWords(), height: 360);
        slides.SetPageSource(source);
        slides.Reload();
        ui.Step();
        // One frame has passed of the 0.1 seconds, so the first load is still under way; its items
        // must not be added to those of the second.
        slides.Reload();
        ui.Run(0.5f);
        Assert.Equal(["0", "1", "2"], Visible(slides));
    }

    T Add<T>(T slides, float height)
        where T : SlideView<TextView, string>
    {
        // The bar below the grid takes 50.
        ui.Root.AddSlides("Slides", Rectangle.At(Corner.TopLeft, 0, 0, 220, height + 50), slides, new(100, 100), parent =>
        {
            SceneObject cell = parent.AddRowGround("Cell", 0);
            cell.AddText("Text", Rectangle.Fill(), "");
            return cell.Add(new TextView());
        });
        return slides;
    }

    static string[] Make(int count) => [.. Enumerable.Range(0, count).Select(i => $"{i}")];

    static string[] Visible(SlideView<TextView, string> slides) =>
        [.. slides.LayoutGroup!.Owner.GetAllBelow<TextView>().Select(v => v.Text)];

    sealed class Words : SlideView<TextView, string>
    {
        public void GoTo(int page) => ShowPage(page);

        protected override void BindItem(TextView view, string item) => view.SetText(item);

        protected override void OnItemClicked(TextView view, string item, PointerData pointer)
        {
        }
    }

    sealed class LoadedWords : PagingSlideView<TextView, string>
    {
        protected override void BindItem(TextView view, string item) => view.SetText(item);

        protected override void OnItemClicked(TextView view, string item, PointerData pointer)
        {
        }
    }

    sealed class Source(int count) : IPagedItemSource<string>
    {
        public List<int> Pages { get; } = [];

        public Exception? Failure { get; set; }

        public Task<int> LoadCount() => Task.FromResult(count);

        public async Task<string[]> LoadPage(int page, int pageSize)
        {
            await Task.Delay(TimeSpan.FromSeconds(0.1), World.Current.Clock);
            // The failure is thrown before the page is noted, so Pages holds only those that were
            // delivered.
            if (Failure != null)
                throw Failure;
            Pages.Add(page);
            return [.. Make(count).Skip(page * pageSize).Take(pageSize)];
        }
    }
}
