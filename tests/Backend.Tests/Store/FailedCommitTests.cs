/*
 * Builds players, lobbies and accounts on one Store and makes a commit fail that also holds a
 * player's departure. The departure must stay invisible and unannounced until a later commit
 * succeeds, which happens as the manual clock moves on.
 */
using System.Data.Common;
using System.Security.Cryptography;
using Quorvane.Services.Tests.Support;
using Xunit;
using LobbyType = Quorvane.Vorn.Lobby.LobbyType;

namespace Quorvane.Backend.Tests.Store;

public sealed class FailedCommitTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("commit").FullName;
    readonly ManualClock clock = new();
    readonly Backend.Store store;

    public FailedCommitTests() => store = new Backend.Store(folder, clock, new RecordingLog());

    public void Dispose()
    {
        store.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Who_leaves_while_the_disk_is_full_is_seen_leaving_once_it_is_not()
    {
        SeedData seeds = SeedData.Load();
        var secrets = new Secrets(RandomNumberGenerator.GetBytes);
        var rates = new Rates(clock);
        var players = new Backend.Players(store, secrets, rates, clock);
        var lobbies = new Backend.Lobbies(store, players, seeds.Settings, secrets, rates);
        var accounts = new Accounts(store, secrets, rates, clock, seeds with { Accounts = seeds.Accounts with { StartingItems = [] } }, players);
        string anna = await accounts.Create("Anna"), boris = await accounts.Create("Boris");
        bool annaIsHere = true;
        // Anna's presence follows annaIsHere, while everybody else counts as present.
        players.AddDoor(playerId => playerId != anna || annaIsHere);
        await players.CheckPresence(anna, new GameVersion("game", "1"));
        await players.CheckPresence(boris, new GameVersion("game", "1"));
        string lobbyId = (await lobbies.Create(anna, "Party", LobbyType.Public, 5)).Lobby.Id;
        await lobbies.Join(boris, lobbyId);
        var told = new List<string>();
        // Subscribed after the setup, so that told holds only what the departure causes.
        store.Announced += notice => told.Add(notice.GetType().Name);

        // Both changes share a commit, and that fails.
        using var queued = new ManualResetEventSlim();
        // The change waits inside its transaction until the other two are queued behind it. With
        // foreign keys deferred, the insert for the unknown player passes and the violation
        // surfaces at the commit, which takes all three changes down.
        Task failing = store.Change(transaction =>
        {
            queued.Wait();
            transaction.Data.Run("pragma defer_foreign_keys = on");
            transaction.Data.Run("insert into balances values ('nobody', 101, 100)");
        });
        annaIsHere = false;
        Task leaving = players.CheckPresence(anna);
        Task renaming = lobbies.Rename(boris, "not the owner yet");
        queued.Set();
        await Assert.ThrowsAnyAsync<DbException>(() => failing);
        await Assert.ThrowsAnyAsync<Exception>(() => renaming);
        // The lobby in memory must not run ahead of the store: Anna is still a member, and nobody
        // was told otherwise.
        Assert.Equal([anna, boris], lobbies.Get(boris, lobbyId).Lobby.Members);
        Assert.Empty(told);

        // The leaving task did not fail with the commit; it stays open and completes once time has
        // passed.
        await Until.True(
            () =>
            {
                clock.Advance(TimeSpan.FromSeconds(1));
                return leaving.IsCompleted;
            },
            "the leaving is kept");
        Assert.Equal([boris], lobbies.Get(boris, lobbyId).Lobby.Members);
        Assert.Equal([nameof(LobbyOwnerChanged), nameof(LobbyLeft)], told);
        // Succeeds because Anna's departure made Boris the owner.
        await lobbies.Rename(boris, "the owner now");
    }
}
