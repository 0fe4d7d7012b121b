using System.Data.Common;
using System.Globalization;
using Quorvane.Vorn.Friends;
using Quorvane.Vorn.Player;

namespace Quorvane.Backend;

/// <summary>Names, pictures, and who is online. Friends and chat partners hear of every change.</summary>
public sealed class Players(Store store, Secrets secrets, Rates rates, TimeProvider time)
{
    internal const int MostLettersOfName = 32;
    const int MostPictureBytes = 256 << 10;
    const int MostPicturesAtOnce = 32;

    static readonly byte[] PngMark = [0x89, (byte)'P', (byte)'N', (byte)'G', 0x0D, 0x0A, 0x1A, 0x0A];
    static readonly byte[] JpegMark = [0xFF, 0xD8, 0xFF];

    static readonly TimeSpan PauseAfterFailure = TimeSpan.FromSeconds(5);

    readonly LiveTable<Presence> online = new();
    readonly List<Func<string, bool>> doors = [];

    /// <summary>Somebody's last connection is gone. Gives the id, and what they did until then.</summary>
    internal event Action<Transaction, string, Presence>? WentOffline;

    public int OnlineCount => online.Count;

    public bool IsOnline(string playerId) => online.Find(playerId) is not null;

    public Presence PresenceOf(string playerId) => online.Find(playerId) ?? Presence.Offline;

    /// <exception cref="RefusedException">There is no such player.</exception>
    public PlayerRecord Get(string playerId) => store.Read(data => Read(data, playerId));

    public Task Rename(string playerId, string name) => store.Change(transaction =>
    {
        CheckName(name);
        rates.Spend(playerId, Deed.Profile);
        transaction.Data.Run("update accounts set name = ?2, search_name = ?3 where id = ?1", playerId, name, SearchForm(name));
        transaction.Announce(new PlayerRenamed(Observers(transaction.Data, playerId), playerId, name));
        transaction.Announce(new OwnProfileChanged(playerId));
    });

    /// <param name="image">A PNG or JPEG file; empty removes the picture.</param>
    /// <returns>The picture's new id.</returns>
    public Task<string> SetAvatar(string playerId, byte[] image) => store.Change(transaction =>
    {
        Demand.That(image.Length <= MostPictureBytes && (image.Length == 0 || IsPicture(image)), Refusal.Invalid);
        rates.Spend(playerId, Deed.Profile);
        string id = KeepAvatar(transaction, playerId, image);
        transaction.Announce(new AvatarChanged(Observers(transaction.Data, playerId), playerId, id));
        transaction.Announce(new OwnProfileChanged(playerId));
        return id;
    });

    /// <summary>Those of the pictures that are still in use.</summary>
    public IReadOnlyDictionary<string, byte[]> GetAvatars(IReadOnlyCollection<string> avatarIds)
    {
        Demand.That(avatarIds.Count <= MostPicturesAtOnce, Refusal.Invalid);
        return store.Read(data =>
        {
            var images = new Dictionary<string, byte[]>();
            foreach (string id in avatarIds)
            {
                if (data.First("select image from avatars where id = ?1", row => row.GetFieldValue<byte[]>(0), id) is { } image)
                    images[id] = image;
            }

            return images;
        });
    }

    /// <summary>Names the device that push messages go to while the game isn't running.</summary>
    public Task SetDeviceToken(string playerId, string token) => store.Change(transaction =>
    {
        Demand.Text(token, 4096, least: 0);
        transaction.Data.Run("update accounts set device_token = ?2 where id = ?1", playerId, token);
    });

    /// <summary>A player is online as long as one of the doors has them.</summary>
    public void AddDoor(Func<string, bool> isConnected) => doors.Add(isConnected);

    /// <summary>To be called whenever a connection of the player began or ended.</summary>
    /// <param name="game">What they play, when a connection began.</param>
    public async Task CheckPresence(string playerId, GameVersion? game = null)
    {
        while (true)
        {
            try
            {
                await store.Change(transaction => CheckPresence(transaction, playerId, game));
                return;
            }
            catch (DbException) when (game is null)
            {
                // Nobody else will say that they left, and until then the others see them in their lobby.
                await Task.Delay(PauseAfterFailure, time);
            }
        }
    }

    void CheckPresence(Transaction transaction, string playerId, GameVersion? game)
    {
        bool isConnected = doors.Exists(door => door(playerId));
        if (!isConnected && online.Find(playerId) is { } last)
        {
            online.Set(transaction, playerId, null);
            WentOffline?.Invoke(transaction, playerId, last);
            AnnouncePresence(transaction, playerId);
        }
        else if (isConnected && (!IsOnline(playerId) || game is not null && game != PresenceOf(playerId).Game))
        {
            ChangePresence(transaction, playerId, presence => presence with { Status = OnlineStatus.StateOnline, Game = game ?? presence.Game });
        }
    }

    public Task SetStatus(string playerId, OnlineStatus status) => store.Change(transaction =>
    {
        if (!IsOnline(playerId) || PresenceOf(playerId).Status == status)
            return;
        rates.Spend(playerId, Deed.Profile);
        ChangePresence(transaction, playerId, presence => presence with { Status = status });
    });

    internal static void CheckName(string name)
    {
        Demand.Text(name, MostLettersOfName);
        Demand.That(name.Any(IsSeen) && !name.Any(char.IsControl), Refusal.Invalid);
    }

    /// <summary>Some letters draw nothing, though they are no blanks. With them alone, somebody would have no name in lists and chats.</summary>
    static bool IsSeen(char letter) => !char.IsWhiteSpace(letter) && char.GetUnicodeCategory(letter) != UnicodeCategory.Format
        && letter is not ('\u115F' or '\u1160' or '\u2800' or '\u3164' or '\uFFA0');

    /// <summary>Searches don't tell capitals from small letters.</summary>
    internal static string SearchForm(string text) => text.ToUpperInvariant();

    /// <summary>A player as everybody may see them.</summary>
    internal PlayerRecord Read(Database data, string playerId) => Read(data, playerId, PresenceOf(playerId).ForStrangers);

    /// <summary>A player as another one sees them.</summary>
    internal KnownPlayer Read(Database data, string playerId, string seenBy) =>
        new(Read(data, playerId, PresenceOf(playerId)), RelationOf(data, seenBy, playerId));

    internal static RelationshipStatus RelationOf(Database data, string playerId, string other) =>
        (RelationshipStatus)data.Number("select relation from relations where player = ?1 and other = ?2", playerId, other);

    /// <summary>Who was in a closed lobby still plays in its room after leaving it.</summary>
    /// <param name="lobby">Null if they are in none any more.</param>
    internal void EnterLobby(Transaction transaction, string playerId, Lobby? lobby)
    {
        if (!IsOnline(playerId))
            return;
        ChangePresence(transaction, playerId, presence => presence with
        {
            LobbyId = lobby?.Id ?? "",
            IsClosed = lobby?.IsClosed == true || (presence.IsClosed && presence.Room != null),
            IsOpen = lobby?.IsOpenBeside(playerId) != false,
        });
        transaction.Announce(new OwnLobbyChanged(playerId));
    }

    /// <summary>The lobby that the player is in is open to all from now on, or no longer.</summary>
    internal void CloseLobby(Transaction transaction, string playerId, bool isClosed)
    {
        if (PresenceOf(playerId).IsClosed != isClosed && IsOnline(playerId))
            ChangePresence(transaction, playerId, presence => presence with { IsClosed = isClosed });
    }

    /// <summary>Whoever sees the player may come to them from now on, or no longer.</summary>
    internal void OpenLobby(Transaction transaction, string playerId, bool isOpen)
    {
        if (PresenceOf(playerId).IsOpen != isOpen && IsOnline(playerId))
            ChangePresence(transaction, playerId, presence => presence with { IsOpen = isOpen });
    }

    /// <summary>A room is as closed as the lobby that plays there, also for friends who come later.</summary>
    internal void EnterRoom(Transaction transaction, string playerId, RelayRoom? room)
    {
        if (PresenceOf(playerId).Room == room || !IsOnline(playerId))
            return;
        bool isClosed = room != null && PlayersIn(room).Any(other => PresenceOf(other).IsClosed);
        ChangePresence(transaction, playerId, presence => presence with { Room = room, IsClosed = isClosed || (presence.IsClosed && presence.LobbyId.Length > 0) });
        string lobbyId = PresenceOf(playerId).LobbyId;
        if (lobbyId.Length > 0)
            transaction.Announce(new LobbyMemberMoved(online.Where(presence => presence.LobbyId == lobbyId)));
    }

    internal IReadOnlyCollection<string> PlayersIn(RelayRoom room) => online.Where(presence => presence.Room == room);

    internal string KeepAvatar(Transaction transaction, string playerId, byte[] image)
    {
        string id = image.Length == 0 ? "" : secrets.NewId();
        transaction.Data.Run("delete from avatars where player = ?1", playerId);
        if (image.Length > 0)
            transaction.Data.Run("insert into avatars values (?1, ?2, ?3)", id, playerId, image);
        transaction.Data.Run("update accounts set avatar_id = ?2 where id = ?1", playerId, id);
        return id;
    }

    void ChangePresence(Transaction transaction, string playerId, Func<Presence, Presence> change)
    {
        online.Set(transaction, playerId, change(PresenceOf(playerId)));
        AnnouncePresence(transaction, playerId);
    }

    void AnnouncePresence(Transaction transaction, string playerId)
    {
        Presence presence = PresenceOf(playerId);
        List<string> observers = Observers(transaction.Data, playerId);
        string[] strangers = presence.IsClosed ? [.. observers.Where(other => RelationOf(transaction.Data, other, playerId) != RelationshipStatus.Friend)] : [];
        transaction.Announce(new PresenceChanged([.. observers.Except(strangers)], playerId, presence));
        if (strangers.Length > 0)
            transaction.Announce(new PresenceChanged(strangers, playerId, presence.ForStrangers));
    }

    static PlayerRecord Read(Database data, string playerId, Presence presence) => Demand.Found(data.First(
        "select name, avatar_id from accounts where id = ?1", row => new PlayerRecord(playerId, row.GetString(0), row.GetString(1), presence), playerId));

    /// <summary>Friends and chat partners who are online, but nobody who blocked the player or whom the player blocked.</summary>
    List<string> Observers(Database data, string playerId) =>
    [
        .. data.All(
            """
            select other from relations where player = ?1 and relation = ?2
            union
            select partner from conversations where player = ?1 and partner is not null
            """,
            row => row.GetString(0), playerId, (int)RelationshipStatus.Friend)
            .Where(other => IsOnline(other) && !IsBlocked(data, playerId, other)),
    ];

    internal static bool IsBlocked(Database data, string one, string other) =>
        RelationOf(data, one, other) == RelationshipStatus.Blocked || RelationOf(data, other, one) == RelationshipStatus.Blocked;

    static bool IsPicture(ReadOnlySpan<byte> file) => file.StartsWith(PngMark) || file.StartsWith(JpegMark);
}
