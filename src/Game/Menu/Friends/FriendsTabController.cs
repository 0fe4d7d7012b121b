using Quorvane.Engine;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Friends;

/// <summary>The player's friends, with the lobby beside them.</summary>
public sealed class FriendsTabController : TabController<FriendsTabController>
{
    LobbyController lobby = null!;

    public static FriendsTabController Add(SceneObject parent)
    {
        FriendsTabController screen = parent.AddScreen(new FriendsTabController());
        screen.lobby = LobbyController.Add(screen.Owner);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        lobby.Init();
    }

    public override void RequestLeave(Action<bool> answer) => lobby.RequestLeave(answer);

    protected override void OnShow() => lobby.Open();

    protected override void OnHide() => lobby.Close();
}
