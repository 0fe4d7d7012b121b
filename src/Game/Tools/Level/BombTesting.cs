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

    public virtual void OnBombReceived()
    {
    }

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
        StartRoutine(TakeGunBeforeBomb(player));
    }

    /// <summary>The bomb comes into the hands of whoever gets it, but a life here begins with the gun to be tried.</summary>
    static IEnumerator<Wait> TakeGunBeforeBomb(PlayerController player)
    {
        yield return Wait.Until(static () => BombManager.Instance.HasBomber);
        if (player.Weaponry.HasWeapon(WeaponId.Bomb))
            player.Weaponry.SelectFallbackSlot();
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
