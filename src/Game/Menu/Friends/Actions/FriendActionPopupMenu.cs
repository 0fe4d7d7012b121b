using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>What can be done with a player, beside the click on them.</summary>
public sealed class FriendActionPopupMenu : PopupMenu
{
    const float Width = 212;

    readonly Dictionary<PopupMenuItem, FriendActionHandler> actions = [];
    Friend? friend;

    /// <summary>Told when an action from this menu has ended.</summary>
    [NotCloned]
    public FriendActionListener? Listener { get; set; }

    public static FriendActionPopupMenu Add(SceneObject parent) => parent.AddPopupMenu("Friend menu", new FriendActionPopupMenu(), Width);

    public override void OnCreated()
    {
        base.OnCreated();
        foreach (FriendActionHandler action in FriendActions.All)
        {
            var item = new PopupMenuItem(() => action.Label);
            actions.Add(item, action);
            AddItem(item);
        }

        ItemSelected = item => FriendActions.Execute(actions[item].Id, friend!, Listener);
    }

    /// <summary>Stays away if there is nothing to do with the player, as with oneself.</summary>
    /// <param name="position">On the screen, in pixels.</param>
    /// <returns>Whether the menu is open.</returns>
    public bool Show(Friend friend, Vector2 position, bool rightFirst = true)
    {
        ArgumentNullException.ThrowIfNull(friend);
        this.friend = friend;
        bool hasItem = false;
        foreach (var (item, action) in actions)
        {
            bool isAvailable = action.IsAvailable(friend);
            SetItemVisible(item, isAvailable);
            hasItem |= isAvailable;
        }

        if (hasItem)
            Show(position, rightFirst);
        return hasItem;
    }
}
