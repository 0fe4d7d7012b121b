using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>Conversations with friends, over whatever place or match is open.</summary>
public sealed class MessagesController : TabController<MessagesController>
{
    /// <summary>Set it, then open the screen: it begins with their conversation.</summary>
    public Friend? PendingFriend { get; set; }

    public override bool IsOverlay => true;

    public static MessagesController Add(SceneObject parent) => parent.AddScreen(new MessagesController());

    protected override void OnShow()
    {
    }

    protected override void OnHide() => PendingFriend = null;
}
