using System.Numerics;
using Quorvane.Vorn;

namespace Quorvane.Zandrove.Inventory;

/// <summary>The menu beside a clicked thing. When nothing can be done with it, none opens.</summary>
public sealed class InventoryActionPopupMenu : PopupMenu
{
    readonly Dictionary<PopupMenuItem, IInventoryAction> actions = [];
    InventoryItem? item;
    InventoryItemDefinition? definition;

    public override void OnCreated()
    {
        base.OnCreated();
        foreach (IInventoryAction action in InventoryActions.All)
        {
            var line = new PopupMenuItem(() => action.Title);
            actions.Add(line, action);
            AddItem(line);
        }

        ItemSelected = Run;
    }

    /// <param name="thing">One that the player owns.</param>
    /// <param name="position">Of the click, in pixels.</param>
    public void ShowForItem(InventoryItem thing, Vector2 position)
    {
        (item, definition) = (thing, null);
        Show(position, action => action.IsAvailableForItem(thing));
    }

    /// <param name="thing">One that can be bought.</param>
    /// <param name="position">Of the click, in pixels.</param>
    public void ShowForDefinition(InventoryItemDefinition thing, Vector2 position)
    {
        (item, definition) = (null, thing);
        Show(position, action => action.IsAvailableForDefinition(thing));
    }

    void Show(Vector2 position, Predicate<IInventoryAction> isAvailable)
    {
        bool isAnything = false;
        foreach (var (line, action) in actions)
        {
            bool isAvailableHere = isAvailable(action);
            SetItemVisible(line, isAvailableHere);
            isAnything |= isAvailableHere;
        }

        if (isAnything)
            Show(position, rightFirst: true);
    }

    void Run(PopupMenuItem line)
    {
        if (item != null)
            actions[line].RunForItem(item);
        else
            actions[line].RunForDefinition(definition!);
    }
}
