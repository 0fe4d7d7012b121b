using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>The places of a lobby, in one row: the player, the other members, who was invited, and what is free.</summary>
public sealed class LobbyMembersView : View
{
    const int FewPlaces = 5;
    const int ManyPlaces = 10;

    readonly LobbyMemberView[] places = new LobbyMemberView[ManyPlaces];
    HorizontalLayout row = null!;

    public static LobbyMembersView Add(SceneObject parent, Rectangle place)
    {
        SceneObject item = parent.AddElement("Places", place);
        var view = new LobbyMembersView { row = item.Add(new HorizontalLayout()) };
        FriendActionPopupMenu menu = FriendActionPopupMenu.Add(parent);
        for (int i = 0; i < ManyPlaces; i++)
            view.places[i] = LobbyMemberView.Add(item, menu);
        return item.Add(view);
    }

    /// <summary>Who stands there, the player first; then those who were invited.</summary>
    public static IEnumerable<(Friend Player, bool HasJoined)> Order(Lobby lobby)
    {
        FoxieVorn? services = FoxieVorn.Instance;
        return lobby.Members.OrderByDescending(member => services?.IsOwnPlayer(member) == true).Select(static member => (member, true))
            .Concat(lobby.Invited.Select(static invited => (invited, false)));
    }

    public void ShowLobby(Lobby lobby)
    {
        (Friend Player, bool HasJoined)[] people = [.. Order(lobby)];

        // A lobby by invitation holds ten, but five are seen better.
        int shown = lobby.MaxMembers > FewPlaces && people.Length > FewPlaces ? ManyPlaces : FewPlaces;
        row.Spacing = shown == FewPlaces ? Space.Medium : 5;
        for (int i = 0; i < places.Length; i++)
        {
            places[i].SetVisible(i < shown);
            if (i >= people.Length)
                places[i].Clear();
            else
                places[i].ShowMember(
                    people[i].Player, FoxieVorn.Instance?.IsOwnPlayer(people[i].Player) == true, people[i].Player.Id == lobby.OwnerId, people[i].HasJoined,
                    LobbyData.MemberBadge(lobby, people[i].Player.Id));
        }
    }
}
