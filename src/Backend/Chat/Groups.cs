/*
 * Creates groups and lets players join and leave them. Membership has no table of its own: a
 * player is a member as long as a row in conversations names the group, and that same row carries
 * their unread count in Chat. Enter adds it, Leave deletes it, and Read builds the member list
 * from it.
 */
using Quorvane.Vorn.Friends;

namespace Quorvane.Backend;

public sealed record ChatGroup(string Id, string Name, IReadOnlyList<PlayerRecord> Members);

/// <summary>Chats of several players. A group's id can't be guessed: whoever was told it may join.</summary>
public sealed class Groups(Store store, Players players, Secrets secrets, Rates rates)
{
    const int MostMembers = 100;
    const int MostLettersOfName = 60;

    /// <summary>The player and some friends. The group is named after them.</summary>
    public Task<ChatGroup> Create(string playerId, IReadOnlyCollection<string> friendIds) => store.Change(transaction =>
    {
        Database data = transaction.Data;
        // Looks at the raw count first, so that a huge list is refused before any work is done on
        // it.
        Demand.That(friendIds.Count <= MostMembers, Refusal.Invalid);
        // The creator comes first and repeated ids fall out, even if the creator is listed among
        // the friends.
        string[] members = [.. friendIds.Prepend(playerId).Distinct()];
        // The creator counts too: 99 different friends fit, 100 don't.
        Demand.That(members.Length <= MostMembers, Refusal.Invalid);
        // Skips the creator, who is no friend of their own.
        Demand.That(members.Skip(1).All(other => Players.RelationOf(data, playerId, other) == RelationshipStatus.Friend), Refusal.NotFriends);

        rates.Spend(playerId, Deed.Request);
        string id = secrets.NewId();
        string name = string.Join(", ", members.Select(member => players.Read(data, member).Name));
        // A longer name keeps its first 60 characters and gets the ellipsis as the 61st.
        data.Run("insert into groups values (?1, ?2)", id, name.Length <= MostLettersOfName ? name : $"{name[..MostLettersOfName]}…");
        foreach (string member in members)
            Enter(transaction, member, id);
        return Read(data, id);
    });

    public Task<ChatGroup> Join(string playerId, string groupId) => store.Change(transaction =>
    {
        ChatGroup group = Read(transaction.Data, groupId);
        // Joining again changes nothing and isn't refused, even when the group is full.
        if (group.Members.Any(member => member.Id == playerId))
            return group;
        Demand.That(group.Members.Count < MostMembers, Refusal.Invalid);
        Enter(transaction, playerId, groupId);
        // Read anew, since the group read above lacks the new member.
        return Read(transaction.Data, groupId);
    });

    /// <summary>The last one takes the messages along.</summary>
    public Task Leave(string playerId, string groupId) => store.Change(transaction =>
    {
        transaction.Data.Run("delete from conversations where player = ?1 and \"group\" = ?2", playerId, groupId);
        // While anybody else has a row, the group and its messages stay.
        if (transaction.Data.Any("select 1 from conversations where \"group\" = ?1", groupId))
            return;
        transaction.Data.Run("delete from groups where id = ?1", groupId);
        transaction.Data.Run("delete from messages where chat = ?1", Chat.ChatOf(groupId));
    });

    internal static bool IsMember(Database data, string groupId, string playerId) =>
        data.Any("select 1 from conversations where \"group\" = ?1 and player = ?2", groupId, playerId);

    static void Enter(Transaction transaction, string playerId, string groupId) => transaction.Data.Run(
        "insert into conversations (player, chat, \"group\") values (?1, ?2, ?3)", playerId, Chat.ChatOf(groupId), groupId);

    internal ChatGroup Read(Database data, string groupId)
    {
        // Asked first, so that an unknown group is refused instead of coming back without members.
        string name = Demand.Found(data.First("select name from groups where id = ?1", row => row.GetString(0), groupId));
        List<string> members = data.All(
            "select player from conversations where \"group\" = ?1 order by player", row => row.GetString(0), groupId);
        return new ChatGroup(groupId, name, members.ConvertAll(member => players.Read(data, member)));
    }
}
