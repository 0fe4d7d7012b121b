using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Where the rows are, and which items they show.</summary>
public abstract partial class ScrollView<TV, TM>
{
    /// <summary>Beyond those that are seen, so that the end of a paged list is met a little early.</summary>
    const int SpareRows = 2;

    RowSlot<TV, TM>[] slots = [];   // item i is shown by slot i modulo their number
    ScrollArea area = null!;
    Rectangle content = null!;
    Edges padding;
    float spacing;
    float rowStep;
    float shownHeight;
    int firstIndex;

    /// <summary>True when the rows reach the last item.</summary>
    protected bool IsEndBound => firstIndex + slots.Length >= items.Count;

    /// <summary>What stands below the last item, or null.</summary>
    protected SceneObject? Footer { get; private set; }

    /// <summary>Makes the rows. Runs once; a second call changes nothing.</summary>
    public virtual void Initialize()
    {
        if (initialized)
            return;
        area = this.GetRequiredComponent<ScrollArea>();
        if (area.Content == null || RowTemplate == null)
            throw new InvalidOperationException($"{this} lacks a row template or an area's content to put rows into. Make it with AddList.");
        content = area.Content;
        var column = content.Owner.GetRequiredComponent<VerticalLayout>();
        (padding, spacing) = (column.Padding, column.Spacing);

        // From now on rows stand where their items are.
        column.Enabled = false;
        content.FitHeight = false;
        foreach (SceneObject child in content.Owner.Children)
            child.Active = false;
        rowStep = RowTemplate.Owner.Require<Rectangle>().Height + spacing;
        initialized = true;
        area.Changed += _ => OnScrolled();
        Refresh();
    }

    public override void LateUpdate(float seconds)
    {
        if (area.Rectangle.Height != shownHeight)
            Refresh();
    }

    /// <summary>The list may have moved.</summary>
    protected virtual void OnScrolled()
    {
        int first = Math.Max(0, (int)((content.Position.Y - padding.Top) / rowStep));
        if (first == firstIndex)
            return;
        firstIndex = first;
        BindRows();
    }

    /// <summary>Puts something below the last item, or in the middle of an empty list; null takes it away.</summary>
    protected void SetFooter(SceneObject? footer)
    {
        if (Footer.Exists())
            Footer.Active = false;
        Footer = footer;
        if (footer != null)
            footer.Active = true;
        Refresh();
    }

    void ScrollToTop()
    {
        if (!initialized)
            return;
        area.VerticalPosition = 1;
        firstIndex = 0;
    }

    /// <summary>Brings heights, rows and the empty view in line with the items and the window.</summary>
    void Refresh()
    {
        if (!initialized)
            return;
        shownHeight = area.Rectangle.Height;
        MakeRows((int)MathF.Ceiling(shownHeight / rowStep) + 1 + SpareRows);
        float height = padding.Height + (items.Count * rowStep);
        if (Footer.Exists())
            height = PlaceFooter(Footer.Require<Rectangle>(), height);
        content.Height = MathF.Max(0, height - spacing);
        BindRows();
        RefreshEmptyView();
    }

    float PlaceFooter(Rectangle footer, float top)
    {
        if (items.Count == 0)
            top = MathF.Max(top, (shownHeight - footer.Height) / 2);
        Place(footer, top - padding.Bottom);
        return top + footer.Height + spacing;
    }

    /// <summary>Only when the window has grown are there ever more rows than at the beginning.</summary>
    void MakeRows(int count)
    {
        if (count <= slots.Length)
            return;
        UnbindFrom(0);
        int made = slots.Length;
        Array.Resize(ref slots, count);
        for (int i = made; i < count; i++)
        {
            SceneObject row = RowTemplate!.Owner.Clone(content.Owner, $"{RowTemplate.Owner.Name}{i}", active: false);
            var slot = new RowSlot<TV, TM>(row.GetRequiredComponent<TV>());
            row.Add(new ScrollViewRow { Clicked = pointer => Select(slot, pointer) });
            slots[i] = slot;
        }
    }

    void BindRows()
    {
        for (int index = firstIndex; index < firstIndex + slots.Length; index++)
        {
            RowSlot<TV, TM> slot = slots[index % slots.Length];
            if (index >= items.Count)
            {
                if (slot.Index >= 0)
                    slot.Unbind();
                continue;
            }

            if (slot.Index == index)
                continue;
            slot.Index = index;
            slot.Data = items[index];
            slot.Selected = index == SelectedIndex;
            Place(slot.RowView.Owner.Require<Rectangle>(), padding.Top + (index * rowStep));
            slot.RowView.Owner.Active = true;
            BindRow(slot);
        }
    }

    void Place(Rectangle item, float top)
    {
        item.AnchorMin = new Vector2(0, 1);
        item.AnchorMax = Vector2.One;
        item.Pivot = new Vector2(0.5f, 1);
        item.SizeDelta = new Vector2(-padding.Width, item.SizeDelta.Y);
        item.Position = new Vector2((padding.Left - padding.Right) / 2, -top);
    }

    void UnbindFrom(int index)
    {
        foreach (RowSlot<TV, TM> slot in slots)
        {
            if (slot.Index >= index)
                slot.Unbind();
        }
    }
}
