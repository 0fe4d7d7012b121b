/*
 * Sets up a floor, a player, a camera and a Performer that plays the table of moves over and over.
 * In each frame Update gives the player the input of the current move and goes on to the next when
 * its seconds are over; LateUpdate then moves the camera along.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.TestLevel;

/// <summary>A player shows all moves one after the other, seen from the side: for looking at a strip of pictures.</summary>
static class MovesScene
{
    /// <summary>Seconds and input of each move; a jump is pressed in its first frame.</summary>
    static readonly (float Seconds, PlayerInput Input)[] Moves =
    [
        (1, default),
        (1.2f, new() { Jump = true }),
        (0.6f, new() { MoveY = 1 }),
        (1.2f, new() { MoveY = 1, Jump = true }),
        (0.5f, default),
        (0.8f, new() { Crouch = true }),
        (1, new() { Crouch = true, MoveX = 1 }),
        (0.6f, default),
        (0.5f, new() { LookDelta = new(0, 200) }),
        (0.8f, default),
        (1, new() { MoveX = 0.7f, MoveY = 0.7f }),
        (1, new() { MoveX = -0.7f, MoveY = -0.7f }),
        (0.7f, new() { LookDelta = new(100, 0) }),
        (0.7f, new() { LookDelta = new(-200, 0) }),
    ];

    public static void Register() => Scenes.Register("Player Moves", Build);

    static void Build(Scene scene)
    {
        var floor = new SceneObject("Floor") { Layer = Layers.Bullet };
        // The box is 1 high and lies around its middle, so at -0.5 its top is at height 0.
        floor.Transform.Position = new Vector3(0, -0.5f, 0);
        floor.Add(new BoxCollider { Size = new Vector3(200, 1, 200) });
        PlayerController player = PlayerTemplate.Build();
        player.SetUp(
            PlayerTemplate.PlaceModel(Assets.Load<Model>("models/characters/ct_trooper.glb"), "Character", Layers.Default),
            PlayerTemplate.PlaceModel(Assets.Load<Model>("models/arms/ct.glb"), "Arms", Layers.FirstPerson));
        player.Initialize(Team.Ct);
        player.SetCharacterVisible(true);
        var eyes = new SceneObject("Eyes");
        eyes.Add(new Camera { FieldOfView = 32, Background = new Color(206, 220, 228) });
        new SceneObject("Driver").Add(new Performer { Player = player, Eyes = eyes.Transform });
    }

    sealed class Performer : Component
    {
        int move;
        float elapsed;
        /// <summary>
        /// True for the first frame of each move only, which makes one press out of a jump that the
        /// table holds for the whole move.
        /// </summary>
        bool isNew = true;

        public required PlayerController Player { get; init; }

        public required Transform Eyes { get; init; }

        public override void Update(float seconds)
        {
            // The table has 14 moves, so move 14 is the first one again.
            var (length, input) = Moves[move % Moves.Length];
            // The table gives the turn per second: 200 becomes about 3.3 in a frame of 1/60 s, and
            // the whole turn does not depend on the frame rate.
            Player.ApplyInput(input with { Jump = input.Jump && isNew, LookDelta = input.LookDelta * seconds }, seconds);
            isNew = false;
            elapsed += seconds;
            if (elapsed < length)
                return;
            move++;
            // What a frame ran over is not carried on, so a move lasts its full seconds, rounded
            // up to whole frames.
            elapsed = 0;
            isNew = true;
        }

        public override void LateUpdate(float seconds)
        {
            // The height is left out, so the camera stays level and a jump shows as the player
            // rising in the picture.
            Vector3 place = Player.Transform.Position with { Y = 0 };
            Eyes.Position = place + new Vector3(3.9f, 1.4f, 2.2f);
            Eyes.LookAt(place + new Vector3(0, 1, 0));
        }
    }
}
