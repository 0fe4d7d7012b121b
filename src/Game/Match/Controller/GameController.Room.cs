using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Match;

/// <summary>What the relay tells of the room and its players.</summary>
public abstract partial class GameController
{
    /// <summary>Whether the services want a user removed, by user id. Asked once; a question that failed is asked again.</summary>
    readonly Dictionary<string, Task<bool?>> removals = [];

    /// <summary>Engine time.</summary>
    double awayUntil = double.NegativeInfinity;

    /// <summary>
    /// True while the program is suspended or the connection lost, and for some seconds afterwards. Modes keep such players out of
    /// what has begun meanwhile.
    /// </summary>
    public bool WasAwayWithin(double seconds) => SecondsSinceAbsence < seconds;

    protected double SecondsSinceAbsence => World.Clock.Time - awayUntil;

    public override void Update(float seconds)
    {
        RelayClient client = RelayNetwork.Client;
        if (!client.InRoom)
            return;   // the way back is the manager's
        BeginWantedLife();
        if (IsStateMachineRunning && client.Room!.GetLevelName() != Level.Name)
            GameManager.ReloadMatch();
    }

    public override void OnPaused() => awayUntil = double.PositiveInfinity;

    public override void OnResumed() => awayUntil = World.Clock.Time;

    public override void OnRoomPropertiesChanged(PropertyTable changes)
    {
        foreach (Team team in new[] { Team.Ct, Team.Tr })
        {
            if (changes.ContainsKey(RoomProperties.TeamScoreKey(team)))
                OnTeamScoreChanged(team);
        }

        if (changes.ContainsKey(RoomProperties.StateIdKey) && IsStateMachineRunning)
            StateMachine.Tick();
    }

    public override void OnPlayerEntered(RelayPlayer player)
    {
        ShowPlayerEvent(player, LocalizedTerms.GameLog.Joined);
        CheckRemoval(player).Forget();
    }

    public override void OnPlayerLeft(RelayPlayer player) => ShowPlayerEvent(player, LocalizedTerms.GameLog.Left);

    public override void OnPlayerPropertiesChanged(RelayPlayer player, PropertyTable changes)
    {
        GameView?.OnPlayerPropertiesChanged(player, changes);
        if (changes.ContainsKey(PlayerProperties.TeamKey) && GameView != null)
            LogTeamChange(player);
    }

    /// <summary>The calls that the last master waited for never come to the new one.</summary>
    public override void OnMasterClientSwitched(RelayPlayer newMaster)
    {
        Log.Debug($"{newMaster} leads the match now.");
        if (newMaster.IsLocal && GameRpcHelper.Exists)
            GameRpcHelper.Instance.ResetServerCallback();
    }

    /// <summary>The services want somebody out of the match. Only the master client acts.</summary>
    public void RemoveUser(string userId)
    {
        RelayClient client = RelayNetwork.Client;
        if (client.IsMasterClient && client.Room!.Players.FirstOrDefault(player => player.UserId == userId) is { } player)
            client.RemovePlayer(player);
    }

    void ShowPlayerEvent(RelayPlayer player, string format)
    {
        if (GameView == null)
            return;
        GameView.OnPlayerPropertiesChanged(null, null);
        GameView.GetView<GameLogsView>().LogPlayerEvent(player, format);
    }

    async Task CheckRemoval(RelayPlayer player)
    {
        if (!RelayNetwork.Client.IsMasterClient || player.UserId.Length == 0 || FoxieVorn.Instance is not { } services)
            return;
        if (!removals.TryGetValue(player.UserId, out Task<bool?>? answer))
            removals[player.UserId] = answer = AskRemoval(services, player.UserId);
        bool? mustGo;
        try
        {
            mustGo = await answer;
        }
        catch
        {
            removals.Remove(player.UserId);
            throw;
        }

        if (mustGo == null)
            removals.Remove(player.UserId);
        else if (mustGo == true)
            RemoveUser(player.UserId);
    }

    /// <returns>Null when there was no answer.</returns>
    static async Task<bool?> AskRemoval(FoxieVorn services, string userId)
    {
        var answer = await services.Request(new FoxieMessage(FoxieTypes.CheckRemoval)
        {
            ["userId"] = userId,
            ["room"] = RelayNetwork.Client.Room!.Name,
            ["reason"] = 0,
        });
        return answer?.GetValueOrDefault("remove") switch
        {
            int remove => remove != 0,
            long remove => remove != 0,
            _ => null,
        };
    }
}
