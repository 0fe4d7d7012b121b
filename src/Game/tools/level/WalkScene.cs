/*
 * Registers a scene "Walk" plus the level's name for each level. Building it makes the level and
 * then a Walk, whose Start takes one player from the pool, gives him two cameras and chooses who
 * steers. With real time a KeyboardPlayer does; otherwise Update feeds him the input of a
 * TourWalker in each frame.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// A level through the eyes of one player, without a relay: in the window somebody plays, for pictures he runs through the
/// whole level by himself.
/// </summary>
public static class WalkScene
{
    public static void Register()
    {
        foreach (string level in LevelObjects.Names)
        {
            Scenes.Register($"Walk {level}", _ =>
            {
                LevelObjects.Build(level);
                new SceneObject("Walk").Add(new Walk());
            });
        }
    }

    sealed class Walk : Component
    {
        const int Rifle = 44;

        PlayerController player = null!;
        /// <summary>
        /// Stays null when somebody plays at the keyboard, and Update then does nothing.
        /// </summary>
        TourWalker? tour;

        public override void Start()
        {
            PlayerManager players = PlayerManager.Instance;
            // Has to come before GetFromPool, which takes the player from these pools. One of each
            // key is enough, as only one player walks.
            players.SetUpPools(
                "ct", ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json"),
                "tr", ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json"),
                countPerKey: 1);
            SpawnPoint start = new SpawnPointSelector().Pick(Team.Ct);
            player = players.GetFromPool(players.AllPlayerIds.Last(), start.Position, start.Rotation).Require<PlayerController>();
            player.SwitchToFirstPerson();
            player.SetCharacterVisible(true);
            // This camera sees all but the first-person layer and the next one sees only that
            // layer, so the arms are drawn by the second alone.
            player.SetMainCamera(new SceneObject("Eyes").With(new MainCamera()).Add(new Camera { LayerMask = ~(1 << Layers.FirstPerson) }));
            player.SetFpsCamera(new SceneObject("ArmsCamera").Add(new Camera { Order = 1, Near = 0.02f, Far = 5, LayerMask = 1 << Layers.FirstPerson }));

            player.BodyAnim.PlayTake(Rifle);

            if (World.Options.RealTime != null)
                Owner.Add(new KeyboardPlayer { Player = player });
            else
                tour = new TourWalker(new WalkMap(World, start.Position));
        }

        public override void Update(float seconds)
        {
            if (tour != null)
                player.ApplyInput(tour.Steer(player, seconds), seconds);
        }
    }
}
