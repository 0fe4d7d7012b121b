using System.Numerics;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Player;

/// <summary>
/// What keeps a player alive, in their table of properties. Nothing of it is sent: every client works it out from the same
/// calls and hits.
/// </summary>
public static class PlayerPropertiesExtensions
{
    public const string HealthKey = ".health";
    public const string ArmorKey = ".armor";
    public const string HelmetKey = ".helmet";
    public const string UntouchableKey = ".untouchable";
    public const string UntouchableDurationKey = ".untouchableDuration";
    public const string SpawnTimeKey = ".spawnTime";
    public const string DeathTimeKey = ".deathTime";
    public const string BodyTeamKey = ".bodyTeam";
    public const string BusyUntilKey = ".busyUntil";
    public const string LastPlaceKey = ".lastPlace";

    /// <summary>Never stored: names the notice that a player has died or come to life.</summary>
    public const string DeadKey = ".dead";

    public const int MostHealth = 100;
    public const int MostArmor = 100;

    static readonly Logger Log = Logger.Create(typeof(PlayerPropertiesExtensions));

    /// <summary>An entry of another type counts as missing: players may write anything into their tables.</summary>
    public static T GetValue<T>(this RelayPlayer player, string key, T otherwise) =>
        player.CustomProperties.TryGetNonNull(key, out object? value) && value is T found ? found : otherwise;

    public static int GetHealth(this RelayPlayer player) => player.GetValue(HealthKey, 0);

    public static bool IsDead(this RelayPlayer player) => player.GetHealth() < 1;

    /// <summary>Tells this client's listeners what has changed: the health, and whether the player is dead.</summary>
    public static void SetHealth(this RelayPlayer player, int value)
    {
        bool wasDead = player.IsDead();
        int before = player.GetHealth();
        int health = Math.Max(value, 0);
        player.CustomProperties[HealthKey] = health;
        if (health != before)
            player.TellChange(HealthKey, health);
        if (player.IsDead() != wasDead)
            player.TellChange(DeadKey, !wasDead);
    }

    public static int GetArmor(this RelayPlayer player) => player.GetValue(ArmorKey, 0);

    /// <summary>From 0 to 100.</summary>
    public static void SetArmor(this RelayPlayer player, int value)
    {
        if (value > MostArmor)
            Log.ErrorOf(player.ActorNumber, $"can't have an armor of {value}; it is {MostArmor}.");
        player.CustomProperties[ArmorKey] = Math.Clamp(value, 0, MostArmor);
    }

    public static bool HasHelmet(this RelayPlayer player) => player.GetValue(HelmetKey, false);

    public static void SetHasHelmet(this RelayPlayer player, bool value) => player.CustomProperties[HelmetKey] = value;

    public static void SetUntouchable(this RelayPlayer player, bool value) => player.CustomProperties[UntouchableKey] = value;

    /// <summary>Seconds from the spawn on.</summary>
    public static double GetUntouchableDuration(this RelayPlayer player) => player.GetValue(UntouchableDurationKey, 0.0);

    public static void SetUntouchableDuration(this RelayPlayer player, double seconds) => player.CustomProperties[UntouchableDurationKey] = seconds;

    /// <summary>Server time.</summary>
    public static double GetSpawnTime(this RelayPlayer player) => player.GetValue(SpawnTimeKey, 0.0);

    public static void SetSpawnTime(this RelayPlayer player, double time) => player.CustomProperties[SpawnTimeKey] = time;

    /// <summary>Server time.</summary>
    public static double GetDeathTime(this RelayPlayer player) => player.GetValue(DeathTimeKey, 0.0);

    public static void SetDeathTime(this RelayPlayer player, double time) => player.CustomProperties[DeathTimeKey] = time;

    /// <summary>Server time until which the player's weapons need to do all the hits that have come: see <see cref="HitLimits"/>.</summary>
    public static double GetBusyUntil(this RelayPlayer player) => player.GetValue(BusyUntilKey, 0.0);

    public static void SetBusyUntil(this RelayPlayer player, double time) => player.CustomProperties[BusyUntilKey] = time;

    /// <summary>Where the player was at their last hit, or where the life began.</summary>
    public static Vector3 GetLastPlace(this RelayPlayer player) => player.GetValue(LastPlaceKey, Vector3.Zero);

    public static void SetLastPlace(this RelayPlayer player, Vector3 place) => player.CustomProperties[LastPlaceKey] = place;

    /// <summary>
    /// The side for which the player's body was made, the same on all clients at one place in the room's order. The side in the
    /// table may be another one by now, and the player's own client sees it change before the others do.
    /// </summary>
    public static Team GetBodyTeam(this RelayPlayer player) => player.GetValue(BodyTeamKey, Team.None);

    public static void SetBodyTeam(this RelayPlayer player, Team team) => player.CustomProperties[BodyTeamKey] = team;

    /// <summary>Whether a player who has just spawned can't be hurt yet.</summary>
    public static bool IsUntouchable(this RelayPlayer player, double serverTime) =>
        player.GetValue(UntouchableKey, false) && serverTime - player.GetSpawnTime() < player.GetUntouchableDuration();

    /// <summary>Removes everything from the player's table, on every client.</summary>
    public static void ClearAll(this RelayPlayer player) => player.Clear(static _ => true);

    /// <summary>The same for some entries.</summary>
    public static void Clear(this RelayPlayer player, Func<object, bool> isOld)
    {
        var changes = new PropertyTable();
        foreach (object key in player.CustomProperties.Keys)
        {
            if (isOld(key))
                changes[key] = null;
        }

        player.SetCustomProperties(changes);
    }

    /// <summary>For entries that this client works out itself: its listeners hear of them as if they had been sent.</summary>
    internal static void TellChange(this RelayPlayer player, string key, object value) =>
        RelayNetworkExtension.Dispatch(RelayCallback.PlayerPropertiesChanged, [player, new PropertyTable { [key] = value }]);
}
