namespace Quorvane.Vorn;

/// <summary>Invitations in the order they came. Every change makes a new array, so readers keep what they got.</summary>
sealed class InviteList
{
    readonly Lock changing = new();
    volatile LobbyInvite[] invites = [];

    public IReadOnlyList<LobbyInvite> Current => invites;

    public void Replace(IEnumerable<LobbyInvite> all)
    {
        lock (changing)
            invites = [.. all];
    }

    public void Add(LobbyInvite invite)
    {
        lock (changing)
            invites = [.. invites, invite];
    }

    /// <summary>Takes the place of an earlier invitation into the same lobby.</summary>
    public void AddOrRenew(LobbyInvite invite)
    {
        lock (changing)
            invites = [.. invites.Where(other => other.LobbyId != invite.LobbyId), invite];
    }

    /// <returns>Whether there were any.</returns>
    public bool Remove(Predicate<LobbyInvite> unwanted)
    {
        lock (changing)
        {
            LobbyInvite[] kept = Array.FindAll(invites, invite => !unwanted(invite));
            bool removed = kept.Length < invites.Length;
            invites = kept;
            return removed;
        }
    }

    public bool Clear() => Remove(_ => true);
}
