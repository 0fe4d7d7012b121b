using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>
/// Asks the player about invitations as they come: at once if nothing is interrupted, else by a notice. Those that came during a match are asked
/// when the menu stands. Whatever isn't answered waits in the inviter's conversation.
/// </summary>
public sealed class LobbyInvitations : Component
{
    /// <summary>They outlive the menu, or every match would bring all of them back.</summary>
    static readonly Slot<HashSet<(string LobbyId, long Time)>> Asked = new(static () => []);

    LobbyInviteDialog dialog = null!;
    bool isStale = true;

    public override void OnCreated()
    {
        dialog = LobbyInviteDialog.Add(Owner);
        FoxieVorn.Instance?.ProfileChanged.Add(MarkStale);
    }

    public override void OnDestroyed() => FoxieVorn.Instance?.ProfileChanged.Remove(MarkStale);

    public override void Update(float seconds)
    {
        if (isStale && MainController.WhenReady().IsCompleted)
            Refresh();
    }

    static (string LobbyId, long Time) KeyOf(LobbyInvite invite) => (invite.LobbyId, invite.Time);

    void MarkStale() => isStale = true;

    void Refresh()
    {
        isStale = false;
        IReadOnlyList<LobbyInvite> waiting = FoxieVorn.Instance?.Invitations ?? [];
        if (dialog.Invite is { } shown && !waiting.Any(invite => KeyOf(invite) == KeyOf(shown)))
            dialog.Hide();
        foreach (LobbyInvite invite in waiting.OrderByDescending(static invite => invite.Time))
        {
            if (Asked.Value!.Add(KeyOf(invite)) && MessagesController.Instance?.IsConversationOpenWith(invite.Player.Id) != true)
                Ask(invite);
        }
    }

    void Ask(LobbyInvite invite)
    {
        MainController menu = MainController.Instance!;
        AudioManager.Instance.PlayInvite();
        if (menu.MayInterrupt)
            dialog.ShowInvite(invite);
        else
            menu.ShowLobbyInviteNotice(invite, () => dialog.ShowInvite(invite));
    }
}
