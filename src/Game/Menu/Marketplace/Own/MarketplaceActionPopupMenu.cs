/*
 * Shows the actions that fit one request as lines of a popup menu. OnCreated makes a line for each
 * action and notes which belongs to which; ShowFor stores the request, hides the lines that don't
 * apply and opens the menu. A selected line then runs its action on the stored request.
 */
using System.Collections.Immutable;
using System.Numerics;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>The menu beside one of the player's own requests.</summary>
public sealed class MarketplaceActionPopupMenu : PopupMenu
{
    /// <summary>
    /// Shared by all menus, which works because the actions hold no request of their own. Their
    /// order is that in which the lines are added.
    /// </summary>
    static readonly ImmutableArray<IMarketplaceAction> Offered = [new CancelRequestAction(), new FindOnMarketplaceAction(), new InspectAction()];

    readonly Dictionary<PopupMenuItem, IMarketplaceAction> actions = [];
    MarketplaceRequest? request;

    public override void OnCreated()
    {
        base.OnCreated();
        foreach (IMarketplaceAction action in Offered)
        {
            var line = new PopupMenuItem(() => action.Caption);
            actions.Add(line, action);
            AddItem(line);
        }

        ItemSelected = line => actions[line].Execute(request!);
    }

    /// <param name="chosen">What it is about.</param>
    /// <param name="position">Of the click, in pixels.</param>
    public void ShowFor(MarketplaceRequest chosen, Vector2 position)
    {
        request = chosen ?? throw new ArgumentNullException(nameof(chosen));
        foreach (var (line, action) in actions)
            SetItemVisible(line, action.IsAvailable(chosen));
        Show(position, rightFirst: true);
    }
}
