using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// A playground with a bomb: whoever comes first carries it, and everybody has a kit. Some seconds after its end all begin anew. The options
/// must say that there is a bomb.
/// </summary>
public class BombTesting : LevelTesting, BombListener
{
    const float SecondsUntilRespawn = 3;

    public virtual void OnPlantOutsideSite()
    {
    }

    public virtual void OnPlantStarted()
    {
    }

    public virtual void OnBombPlanted(RelayPlayer? planter, float detonationDuration)
    {
    }

    public virtual void OnBombBeep()
    {
    }

    public virtual void OnBombExploded(RelayPlayer? planter) => StartRoutine(RespawnAfterDelay(SecondsUntilRespawn));

    public virtual void OnDefuseStarted()
    {
    }

    public virtual void OnBombDefused(RelayPlayer? defuser, float time) => StartRoutine(RespawnAfterDelay(SecondsUntilRespawn));

    protected override void SetUpLocalPlayer(PlayerController player)
    {
        base.SetUpLocalPlayer(player);
        BombManager bomb = BombManager.Instance;
        if (!bomb.HasBomber)
            bomb.ClaimInitialBomb();
        player.Weaponry.GiveWeapon(WeaponId.DefuseKit, WeaponTakeMode.SetAndTake);
        bomb.Listener = this;
    }

    protected IEnumerator<Wait> RespawnAfterDelay(float seconds)
    {
        yield return Wait.Seconds(seconds);
        if (RelayNetwork.Client is { InRoom: true, IsMasterClient: true })
        {
            BombManager.Instance.ClearBomb();
            WeaponDropManager.Instance.RequestClear();
        }

        SpawnPlayer();
    }
}
