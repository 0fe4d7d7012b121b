/*
 * Builds a small level for player tests: a spawn zone for each of the two teams, one weapon, the
 * pools of characters and an RPC helper. PrepareLevel spawns the player last, when all of this
 * stands.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tests.Player;

/// <summary>An empty place in which whoever came late asks for the vitals, as in a match.</summary>
sealed class BrawlLevel : LevelTesting
{
    protected override IEnumerator<Wait> PrepareLevel()
    {
        foreach (Team team in new[] { Team.Tr, Team.Ct })
            new SceneObject("Zone").Add(new SpawnZone { Team = team });
        // Messages are held back until managers and pool are set up, or one could arrive that
        // needs an object nobody can make yet.
        RelayNetwork.Client.IsMessageQueueRunning = false;
        WeaponManager.Instance.Initialize([WeaponResources.LoadParameters(WeaponId.AKR)], 1);
        PlayerManager.Instance.SetUpPools(
            "ct", ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json"),
            "tr", ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json"),
            countPerKey: 4);
        PlayerManager.Instance.AddListener(this);
        var pool = new MatchPrefabPool();
        pool.RegisterSingle<GameRpcHelper>();
        RelayNetwork.Pool = pool;
        RelayNetwork.Client.IsMessageQueueRunning = true;
        // The queue runs again by now, and the player comes only after the helper is there.
        yield return Wait.For(GameRpcHelper.Create());
        SpawnPlayer();
    }
}
