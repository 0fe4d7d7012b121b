using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Match;

/// <summary>
/// The players' ways up and down the ladder. Each tells only of their own. The calls are kept, so that who comes late or comes back
/// hears all of them.
/// </summary>
public sealed class ArmsRaceRpcHelper : SceneRelayBehavior<ArmsRaceRpcHelper>
{
    static readonly Logger Log = Logger.Create(typeof(ArmsRaceRpcHelper));

    /// <summary>Somebody has risen just now: not called for what is heard again.</summary>
    public Action<RelayPlayer>? LevelUp { get; set; }

    /// <inheritdoc cref="LevelUp"/>
    public Action<RelayPlayer>? LevelDown { get; set; }

    /// <summary>The local player has earned the next level, and has it when the call comes back.</summary>
    public void SendLevelUp() => NetView.Call(nameof(LevelUpViaServer), CallKeeping.WithObject, GameController.LocalRoomPlayer.GetLevel() + 1);

    public void SendLevelDown() => NetView.Call(nameof(LevelDownViaServer), CallKeeping.WithObject, GameController.LocalRoomPlayer.GetLevel() - 1);

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        LevelUp = LevelDown = null;
    }

    /// <summary>Everybody begins at the foot of the ladder: after a lost connection all calls come once more.</summary>
    protected internal override void OnArrived(MessageInfo info)
    {
        foreach (RelayPlayer player in RelayNetwork.Client.Room!.Players)
            player.ResetLevel();
        base.OnArrived(info);
    }

    [RelayCall]
    void LevelUpViaServer(int newLevel, MessageInfo info)
    {
        if (info.Sender is not { } player)
            return;
        if (!player.ApplyLevelUp(info.Time, newLevel))
            Log.Debug($"{player} claims level {newLevel} and has {player.GetLevel()}; ignored.");
        else if (!info.IsReplay)
            LevelUp?.Invoke(player);
    }

    [RelayCall]
    void LevelDownViaServer(int newLevel, MessageInfo info)
    {
        if (info.Sender is not { } player)
            return;
        player.ApplyLevelDown(info.Time);
        if (!info.IsReplay)
            LevelDown?.Invoke(player);
    }
}
