/*
 * Two players, each in a menu world of their own, go through the life of a lobby invitation in one
 * long test. The first invitation is withdrawn; the second comes while the invited player types,
 * and is still open when their menu loads anew. Each phase builds on the state that the one before
 * it left behind, so their order matters.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Menu;

public sealed class LobbyInvitationsTests : IDisposable
{
    const int Invited = 0, Inviter = 1;

    readonly LobbyParty party = new(2);

    public void Dispose() => party.Dispose();

    [Fact]
    public void An_invitation_asks_once_at_the_right_moment_and_goes_when_it_is_withdrawn()
    {
        // With two players `1 - player` is the other one: 0 adds Ids[1], and 1 adds Ids[0].
        foreach (int player in new[] { Invited, Inviter })
            party.Do(player, () => FoxieVorn.Instance!.AddFriend(party.Ids[1 - player]));
        party.Do(Inviter, LobbyActions.CreateLobby);
        Invite();
        party.Wait(IsAsked);
        party.Do(Inviter, () => FoxieVorn.Instance!.RevokeLobbyInvite(party.Ids[Invited]));
        party.Wait(() => !IsAsked());

        // Whoever types goes on typing.
        party.Do(Invited, static () => MainController.Instance!.Open(FriendsController.Instance!));
        party.Worlds.In(Invited, static () =>
        {
            FriendsController.Instance!.ShowFindTab();
            return true;
        });
        Invite();
        party.Wait(() => party.Worlds.In(Invited, static () => World.Current.FindComponents<Text>().Exists(static text => text.Value == LocalizedTerms.Notifications.LobbyInvite)));
        Assert.False(IsAsked());
        Assert.True(party.Worlds.In(Invited, static () => World.Current.Canvases.FocusedField != null));

        // As after a match.
        party.Worlds.In(Invited, static () => World.Current.Scenes.Load(SceneNames.Main));
        // Lets the load begin first, because StandsInMenu asks only whether a menu is ready, not
        // which one.
        party.Run(0.5);
        party.Wait(() => party.Worlds.In(Invited, LobbyParty.StandsInMenu));
        party.Run(1);
        // The second invitation is still held, but the new menu doesn't ask about it.
        Assert.Equal((1, false), (party.Worlds.In(Invited, static () => FoxieVorn.Instance!.Invitations.Count), IsAsked()));
    }

    void Invite() => party.Do(Inviter, () => LobbyActions.InviteToLobby(party.Ids[Invited]));

    /// <summary>
    /// False both when there is no dialog and when it is there but hidden.
    /// </summary>
    bool IsAsked() => party.Worlds.In(Invited, static () => World.Current.FindComponent<LobbyInviteDialog>() is { IsVisible: true });
}
