using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>One of the few rows of a list, and the item that it shows now.</summary>
public sealed class RowSlot<TV, TM>(TV rowView)
    where TV : Component
{
    public TV RowView => rowView;

    /// <summary>The item's place in the list; -1 while the row shows none.</summary>
    public int Index { get; internal set; } = -1;

    public TM? Data { get; internal set; }

    public bool Selected { get; internal set; }

    internal void Unbind()
    {
        Index = -1;
        Data = default;
        Selected = false;
        rowView.Owner.Active = false;
    }
}
