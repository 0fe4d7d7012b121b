/*
 * Keeps one picture and one text in step with the player's medals. Enabling it subscribes Refresh
 * to changes of the items and of the profile and runs it once; disabling takes both subscriptions
 * back.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

/// <summary>Shows on the way to the medals which comes next, and how far it is.</summary>
sealed class MedalTile : Component
{
    public required Image Picture { get; init; }

    public required Text Way { get; init; }

    public override void OnEnabled()
    {
        InventoryManager.Instance.ItemsChanged.Add(Refresh);
        FoxieVorn.Instance?.ProfileChanged.Add(Refresh);
        Refresh();
    }

    public override void OnDisabled()
    {
        // Instance is touched only if there is a manager to leave.
        if (InventoryManager.IsCreated)
            InventoryManager.Instance.ItemsChanged.Remove(Refresh);
        FoxieVorn.Instance?.ProfileChanged.Remove(Refresh);
    }

    void Refresh()
    {
        Picture.Sprite = ItemLook.Find(AssistanceMedals.Next)?.Picture;
        var way = AssistanceMedals.FindWay();
        // At 50 assists of 50 the text invites to claim; at 20 it reads "20 / 50"; without a way
        // it is empty.
        bool isReached = way is var (assists, needed) && assists == needed;
        Way.Value = isReached ? LocalizedTerms.Medals.Claim : way is { } left ? $"{left.Assists} / {left.Needed}" : "";
        Way.Color = isReached ? Colors.Accent : Colors.TextSoft;
    }
}
