using System.Runtime.CompilerServices;
using Quorvane.Engine;
using Quorvane.RelayServer;
using Quorvane.Vorn;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Tests.Menu;

/// <summary>Several players, each with a whole menu, real services and a real relay.</summary>
sealed class LobbyParty : IDisposable
{
    readonly LocalServices services = new();

    public LobbyParty(int players)
    {
        GameScenes.Register();
        var options = new RelayServerOptions { TicketKey = LocalServices.RelayKey, AdmitsGuests = true };
        Worlds = new RelayWorlds(players, options: options, frameRate: 30, startDate: DateTimeOffset.UtcNow);
        services.KeepPaceWith(Worlds[0]);
        Ids = new string[players];
        for (int i = 0; i < players; i++)
        {
            Worlds.In(i, static () => CoroutineAwaiter.AwaitRoutine(RegionCatalog.SaveSelectedRegion(RegionCatalog.Regions[0])));
            OpenMenu(i);
            Ids[i] = Worlds.In(i, static () => FoxieVorn.Instance!.GetOwnPlayer()!.Id);
        }

        Wait(() => Everywhere(StandsInMenu));
    }

    public RelayWorlds Worlds { get; }

    public string[] Ids { get; }

    public int Count => Ids.Length;

    public void Dispose()
    {
        Worlds.Dispose();
        services.Dispose();
    }

    public static bool StandsInMenu() => MainController.WhenReady().IsCompleted;

    public static bool IsPlaying() => GameController.Instance is { IsStateMachineRunning: true };

    /// <summary>Nobody searches, and everybody may come.</summary>
    public static bool RestsInLobby() => StandsInMenu() && !Matchmaker.IsRunning && FoxieVorn.Instance!.GetLobby() is { Joinable: true };

    public bool Everywhere(Func<bool> check) => Enumerable.Range(0, Count).All(i => Worlds.In(i, check));

    /// <summary>The first one makes a lobby and asks the others, who come.</summary>
    public Lobby Gather(int guests)
    {
        Do(0, LobbyActions.CreateLobby);
        for (int i = 1; i <= guests; i++)
        {
            string id = Ids[i];
            Do(0, () => LobbyActions.InviteToLobby(id));
            Wait(() => Worlds.In(i, static () => FoxieVorn.Instance!.Invitations.Count == 1));
            Do(i, static () => LobbyActions.AcceptInvite(FoxieVorn.Instance!.Invitations[0].LobbyId));
        }

        Wait(() => LobbyOf(0)?.Members.Length == guests + 1);

        HearAll(0);
        return LobbyOf(0)!;
    }

    /// <summary>That somebody has come or gone is told in a message of its own, which calls a search off. It is there before the answer to a later question.</summary>
    public void HearAll(int player) => Do(player, () => FoxieVorn.Instance!.SearchPlayers(Ids[0], 0, 1));

    /// <summary>The same after somebody has gone.</summary>
    public void GatherAgain(int guests)
    {
        Wait(() => Everywhere(static () => FoxieVorn.Instance!.IsConnected));
        for (int i = 0; i < Count; i++)
            Do(i, static () => FoxieVorn.Instance!.LeaveLobby());
        Gather(guests);
    }

    public Lobby? LobbyOf(int player) => Worlds.In(player, static () => FoxieVorn.Instance!.GetLobby());

    public void Set(string property, object value) => Do(0, () => FoxieVorn.Instance!.SetLobbyProperty(property, value));

    public void Start(int leader = 0) => Worlds.In(leader, static () =>
    {
        LobbyController.Instance!.StartMatchmaking();
        return true;
    });

    /// <summary>Whoever is in a match comes back as after its end.</summary>
    public void LeaveMatch()
    {
        for (int i = 0; i < Count; i++)
        {
            if (Worlds.In(i, static () => GameManager.HasInstance))
                Do(i, static () => GameManager.Instance.LeaveAsync(finished: true, null));
        }

        Wait(() => Everywhere(StandsInMenu));
    }

    /// <inheritdoc cref="LocalServices.StopClock"/>
    public void StopClock() => services.StopClock();

    public void BreakLine(int player) => services.Break(player + 1);

    /// <summary>The services hear what the player does, and the line breaks before they have answered.</summary>
    public void LoseAnswer(int player, Action act)
    {
        services.Hold();
        act();
        Run(1);
        BreakLine(player);
        services.Release();
    }

    /// <summary>A player's game ends without a word, and they start it again. Not the first one's.</summary>
    public void Restart(int player)
    {
        Worlds.Restart(player);
        BreakLine(player);
        OpenMenu(player);
    }

    public void Press(int player, Key key)
    {
        var keys = (ScriptedInput)Worlds[player].Input.Source;
        keys.Press(key);
        Run(0.1);
        keys.Release(key);
        Run(0.1);
    }

    /// <summary>Runs something in a player's menu until it is done.</summary>
    public void Do(int player, Func<Task> work, [CallerArgumentExpression(nameof(work))] string? awaited = null)
    {
        Task task = Worlds.In(player, work);
        Wait(() => task.IsCompleted, awaited);
        task.GetAwaiter().GetResult();
    }

    /// <summary>The services need real time.</summary>
    public void Wait(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string? awaited = null) => Worlds.RunUntil(
        () =>
        {
            services.WaitForNews();
            return condition();
        },
        seconds: 90,
        awaited);

    public void Run(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += 0.1)
        {
            Worlds.Run(0.1);
            Thread.Sleep(5);
        }
    }

    void OpenMenu(int player)
    {
        int window = player + 1;
        Worlds.In(player, () =>
        {
            FoxieVorn.Install(() => services.Open(window), new ServicesLogIn("test", window)).Connect();
            return true;
        });
        Wait(() => Worlds.In(player, static () => FoxieVorn.Instance!.GetOwnPlayer() != null));
        Worlds.In(player, static () => World.Current.Scenes.Load(SceneNames.Main));
    }
}
