using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Match;

/// <summary>From the empty scene to the running match.</summary>
public sealed partial class GameManager
{
    /// <summary>The rest of the bar is the match's own set-up.</summary>
    const float LevelShareOfProgress = 0.8f;

    /// <summary>So long a place is kept for somebody who was expected.</summary>
    const float SecondsToAppear = 60;

    /// <summary>For whoever leads the match to begin it, once this client has all that it needs. A master who is gone or hangs has been replaced by then.</summary>
    const float SecondsToBegin = 20;

    /// <summary>Longer frames count as this: a machine that has too much to do makes others wait, too, and is no reason to leave them.</summary>
    const float UsualFrame = 0.05f;

    /// <summary>The room whose objects a scene of this world has taken already.</summary>
    static readonly Slot<RelayRoom> TakenRoom = new();

    Routine? loading;
    GameController? game;

    /// <summary>What comes from the room finds its place.</summary>
    bool isSetUp;

    /// <summary>The match's states run, but for lost connections.</summary>
    bool isStarted;

    float waitedForBeginning;

    IEnumerator<Wait> Load()
    {
        VideoSettingsStore.Instance.ApplyScaledResolution();
        RelayClient client = RelayNetwork.Client;

        // Peers wrote these names: only known ones lead to files.
        LevelDefinition level = LevelCatalog.Get(client.Room!.GetLevelName());
        GameMode mode = GameModeResources.Load(client.Room!.GetGameMode());
        LoadingView.SetLevel(level);
        LoadingView.SetGameMode(mode);
        LoadingView.SetStatus(LocalizedTerms.Loading.Level.With(level.DisplayName));
        LoadingView.Show();
        MatchFiles.ReadAhead([level]);   // after the pictures of this screen
        MatchFiles.ReadPicturesAhead();
        bool isNextMatch = TakenRoom.Value == client.Room;
        if (isNextMatch)
            yield return Wait.For(TakeRoomAgain());
        PublishLocalPlayer(client.LocalPlayer, CurrentIdentity.Value!, isNextMatch);
        yield return Wait.Frame;

        SceneLoad scene = World.Scenes.LoadAdditive(LevelScenes.NameOf(level.Name));
        while (!scene.IsDone)
        {
            LoadingView.SetProgress(scene.Progress * LevelShareOfProgress);
            yield return Wait.Frame;
        }

        if (scene.Failure is { } failure)
            throw new InvalidOperationException($"The level {level.Name} could not be built.", failure);
        LoadingView.SetProgress(LevelShareOfProgress);
        game = new SceneObject("Game").Add(mode.CreateController(mode.Settings));
        new SceneObject(nameof(GameVornSupport)).Add(new GameVornSupport { Game = game });
        yield return Wait.For(game.SetUp(level));
        LoadingView.SetProgress(1);
        LoadingView.SetStatus(LocalizedTerms.Loading.WaitingForPlayers);
        isSetUp = true;
        TakenRoom.Value = client.Room;
        client.IsMessageQueueRunning = true;

        yield return Wait.Until(() => client.InRoom && (client.IsMasterClient || client.Room!.GetStateId() != GameStateId.NoState));
        yield return Wait.For(game.WaitForNetworkObjects());
        while (!World.Drawing.IsPrepared)
            yield return Wait.Frame;
        LoadingView.Hide();
        isStarted = true;
        game.StartMatch();
        World.Scenes.Active = scene.Scene;
        if (client.Room!.GetRoomAccess() == RoomAccess.Public)
            StartRoutine(CleanUpExpectedUsers());
    }

    /// <summary>Nobody waits for a match that nobody begins.</summary>
    void WatchBeginning(float seconds)
    {
        if (!isSetUp || isStarted || leaving != null)
            return;
        waitedForBeginning += Math.Min(seconds, UsualFrame);
        if (waitedForBeginning < SecondsToBegin)
            return;
        AvoidRoom();
        LeaveWithError(LocalizedTerms.MatchFailure.NeverBegan);
    }

    /// <summary>The next search may find this room again.</summary>
    static void AvoidRoom()
    {
        if (RelayNetwork.Client.Room is { } room)
            SpoiltRooms.Note(room.Name);
    }

    /// <summary>The last scene took the room's objects with it. Whoever comes back gets them all once more.</summary>
    IEnumerator<Wait> TakeRoomAgain()
    {
        isReconnecting = true;
        comingBack = LeaveAndRejoin(left.Token);
        yield return Wait.For(comingBack);
        isReconnecting = false;
        comingBack.GetAwaiter().GetResult();

        static async Task LeaveAndRejoin(CancellationToken cancellation)
        {
            await RelayTasks.Disconnect();
            cancellation.ThrowIfCancellationRequested();
            await RelayTasks.ReconnectAndRejoin(isMessageQueueRunning: false, cancellation);
        }
    }

    /// <param name="beginsAnew">Otherwise what the room knows of the player is of this match: their game has crashed in it.</param>
    static void PublishLocalPlayer(RelayPlayer player, PlayerIdentity identity, bool beginsAnew)
    {
        player.Clear(key => beginsAnew || key is not string name || !PlayerProperties.Results.Contains(name));
        RelayNetwork.Client.PlayerName = identity.NickName;
        player.SetUserId(identity.UserId);
        player.SetBadgeId(identity.BadgeId);
        player.SetSoundId(identity.SoundId);
        player.SetSimulated(identity.IsSimulated);
        ShowFace(identity.Avatar).Forget();
    }

    static async Task ShowFace(Task<byte[]?>? picture)
    {
        if (picture != null && await picture is { } loaded && RelayNetwork.Client.Room != null)
            AvatarSupport.PublishAvatar(loaded);
    }

    /// <summary>Friends who never came must not keep others out. Only the master client acts.</summary>
    IEnumerator<Wait> CleanUpExpectedUsers()
    {
        RelayClient client = RelayNetwork.Client;
        while (true)
        {
            if (!client.IsMasterClient)
            {
                yield return Wait.Seconds(3);
                continue;
            }

            int expected = client.Room!.ExpectedUsers.Count;
            if (expected > 0)
            {
                yield return Wait.Seconds(SecondsToAppear);
                if (client.IsMasterClient && client.Room!.ExpectedUsers.Count == expected && client.Room.ClearExpectedUsers())
                    Log.Info($"Nobody waits any more for {expected} expected players.");
            }

            yield return Wait.Seconds(10);
        }
    }
}
