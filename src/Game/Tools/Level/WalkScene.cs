/*
 * Registers one scene per level, in which a single player tours the level on its own. Opening such
 * a scene builds the level and adds a Walk, whose Start takes a player from the pools, gives it
 * cameras and plans the tour from its spawn point. From then on each frame's steering goes
 * straight into the player as input.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// A level through the eyes of a player who runs through all of it alone: to look for what is wrong on the way, and at
/// how running feels.
/// </summary>
public static class WalkScene
{
    public static void Register()
    {
        foreach (string level in LevelObjects.Names)
        {
            // Runs only when the scene is opened. The level is built before Walk is added, as its
            // Start looks for a spawn point.
            Scenes.Register($"Walk {level}", _ =>
            {
                LevelObjects.Build(level);
                new SceneObject("Walk").Add(new Walk());
            });
        }
    }

    sealed class Walk : Component
    {
        PlayerController player = null!;
        TourWalker tour = null!;

        public override void Start()
        {
            PlayerManager players = PlayerManager.Instance;
            // The pools must be filled before GetFromPool; one of each is enough for a lone
            // runner.
            players.SetUpPools(
                "ct", ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json"),
                "tr", ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json"),
                countPerKey: 1);
            SpawnPoint start = new SpawnPointSelector().Pick(Team.Ct);
            player = players.GetFromPool(players.AllPlayerIds.Last(), start.Position, start.Rotation).Require<PlayerController>();
            player.SwitchToFirstPerson();
            player.SetCharacterVisible(true);
            // Two cameras share the view: this one draws all but the first-person layer, the next
            // only that layer, from as near as 0.02.
            player.SetMainCamera(new SceneObject("Eyes").With(new MainCamera()).Add(new Camera { LayerMask = ~(1 << Layers.FirstPerson) }));
            player.SetFpsCamera(new SceneObject("ArmsCamera").Add(new Camera { Order = 1, Near = 0.02f, Far = 5, LayerMask = 1 << Layers.FirstPerson }));

            player.BodyAnim.PlayTake((int)WeaponId.AKR);
            // The map begins at the spawn point, where the player was just placed.
            tour = new TourWalker(new WalkMap(World, start.Position));
        }

        public override void Update(float seconds) => player.ApplyInput(tour.Steer(player, seconds), seconds);
    }
}
