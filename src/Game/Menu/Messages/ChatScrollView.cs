/*
 * Ties the generic list to ChatRowView: binding fills a view from its slot, and clicks and
 * deselection change only the highlight. The rows appear in the order in which they are handed
 * over; nothing here sorts them.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>The player's conversations, the latest first.</summary>
public sealed class ChatScrollView : ScrollView<ChatRowView, ChatRow>
{
    public static ChatScrollView Add(SceneObject parent, Rectangle place)
    {
        var list = new ChatScrollView();
        parent.AddList("Conversations", place, list, ChatRowView.Add, emptyIcon: Icons.Message);
        return list;
    }

    protected override void BindRow(RowSlot<ChatRowView, ChatRow> slot)
    {
        slot.RowView.SetRow(slot.Data!);
        // Taken from the slot, so a selected row that is bound again keeps its highlight.
        slot.RowView.SetSelected(slot.Selected);
    }

    protected override void OnRowClicked(RowSlot<ChatRowView, ChatRow> slot, PointerData? pointer) => slot.RowView.SetSelected(true);

    protected override void OnRowDeselected(RowSlot<ChatRowView, ChatRow> slot) => slot.RowView.SetSelected(false);
}
