using Quorvane.Engine;
using Quorvane.Vorn.Friends;

namespace Quorvane.Zandrove.Friends;

/// <summary>Makes a button stand for the first of several actions that makes sense for the player of its row. Without any, it isn't there.</summary>
public sealed class FriendActionButton : Component
{
    Friend? friend;
    FriendActionHandler? action;

    /// <summary>The most wanted first.</summary>
    public FriendAction[] Actions { get; set; } = [];

    /// <summary>Told when the button's action has ended.</summary>
    [NotCloned]
    public FriendActionListener? Listener { get; set; }

    ButtonEx Button => Owner.Require<ButtonEx>();

    public override void OnCreated() => Button.Clicked += () =>
    {
        if (action != null)
            FriendActions.Execute(action.Id, friend!, Listener);
    };

    /// <summary>Chooses the action for a player.</summary>
    public void Bind(Friend friend)
    {
        this.friend = friend;
        action = FriendActions.FindFirst(Actions, friend);
        Owner.Active = action != null;
        if (action != null)
            Button.Text!.Value = action.ShortLabelFor(friend);
    }

    public void Hide()
    {
        action = null;
        Owner.Active = false;
    }
}
