/*
 * Keeps its own copy of the chosen filters and shows them as chips taken from a pool, with a "+n"
 * text for the rest. SetFilters, a change of language or of width, and a click on a chip all lead
 * to Redraw, which fills the row anew from the left. A click also reports the filter through
 * Removed.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Chosen filters in a row, as many as fit, and how many more there are. A click on one removes it.</summary>
public sealed class FilterResultsView : View
{
    const int MostChips = 20;
    const float Gap = Space.Small;
    const float WidthOfMore = 44;

    readonly List<IMarketplaceFilter> filters = [];
    ViewPool<ChipView> chips = null!;
    Text more = null!;
    float shownWidth;

    public IReadOnlyList<IMarketplaceFilter> Filters => filters;

    /// <summary>Called with the filter that the player removed.</summary>
    public Action<IMarketplaceFilter>? Removed { get; set; }

    public static FilterResultsView Add(SceneObject parent, Rectangle place)
    {
        SceneObject item = parent.AddElement("Chosen filters", place);
        item.Add(new HorizontalLayout { Spacing = Gap, Alignment = Corner.Left, Stretch = false });
        var view = new FilterResultsView { chips = new ViewPool<ChipView>(item.AddChip("Filter"), MostChips) };
        view.more = item.AddText("More", Rectangle.Fitted(), "", TextStyles.Small with { Weight = FontWeight.SemiBold }, Colors.TextSoft);
        return item.Add(view);
    }

    public override void OnCreated() => Localization.LanguageChanged += Redraw;

    public override void OnDestroyed() => Localization.LanguageChanged -= Redraw;

    /// <summary>
    /// The layout may change the width at any time, so it is compared with the one last drawn for.
    /// </summary>
    public override void LateUpdate(float seconds)
    {
        if (Rectangle.Width != shownWidth)
            Redraw();
    }

    public void SetFilters(IEnumerable<IMarketplaceFilter> newFilters)
    {
        // Copied before the clearing, as the argument may be a query over this very list.
        IMarketplaceFilter[] fresh = [.. newFilters];
        filters.Clear();
        filters.AddRange(fresh);
        Redraw();
    }

    void Redraw()
    {
        shownWidth = Rectangle.Width;

        // Those that still stand there would press each other together, and seem to have room.
        chips.HideAll();
        more.Owner.Active = false;
        int shown = 0;
        float used = 0;
        foreach (IMarketplaceFilter filter in filters.Take(MostChips))
        {
            ChipView chip = chips.Next();
            chip.Show(filter.Caption, filter.Color);
            chip.Clicked = () => Remove(filter);
            used += chip.Rectangle.Width + Gap;
            // Room for "+n" is kept free unless this is the last filter. With a width of 300 and
            // three chips of 110 each, gap included, the second fits (220 + 44), the third doesn't
            // (330), and "+1" is shown.
            if (used + (shown + 1 < filters.Count ? WidthOfMore : 0) > shownWidth)
            {
                chip.Hide();
                break;
            }

            shown++;
        }

        more.Owner.Active = shown < filters.Count;
        more.Value = $"+{filters.Count - shown}";
    }

    void Remove(IMarketplaceFilter filter)
    {
        filters.Remove(filter);
        Redraw();
        // Comes last, since the receiver may answer with SetFilters and draw the row again.
        Removed?.Invoke(filter);
    }
}
