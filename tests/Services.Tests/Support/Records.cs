/*
 * Builds friend and lobby messages with defaults filled in, so that a test names only the ids it
 * cares about; a friend's name is the id in capitals.
 */
using Quorvane.Vorn.Protobuf;

namespace Quorvane.Services.Tests.Support;

/// <summary>Messages as the server would send them, short enough for a test to read.</summary>
static class Records
{
    public static PlayerFriend Friend(string id, RelationshipStatus relation = RelationshipStatus.Friend, string avatarId = "") => new()
    {
        Player = new Vorn.Protobuf.Player { Id = id, Name = id.ToUpperInvariant(), AvatarId = avatarId, Status = new PlayerStatus() },
        RelationshipStatus = relation,
    };

    public static Lobby Lobby(string id, string ownerId, params string[] otherIds)
    {
        var lobby = new Lobby { Id = id, OwnerId = ownerId, Name = "Party", MaxMembers = 5 };
        // The owner is put before the others: owner "a" with "b" and "c" gives the members a, b,
        // c.
        lobby.Members.AddRange(otherIds.Prepend(ownerId).Select(memberId => Friend(memberId)));
        return lobby;
    }
}
