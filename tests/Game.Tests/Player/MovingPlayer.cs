using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Tests.Player;

/// <summary>A player on ground that a test builds. The player is in no room: nobody sees them.</summary>
sealed class MovingPlayer : IDisposable
{
    readonly TestWorld test = new();
    readonly float frameTime;
    readonly Controls controls;

    /// <param name="ground">Builds what the player walks on; without it, a wide floor.</param>
    /// <param name="listener">A component beside the player's that hears what the player does.</param>
    public MovingPlayer(int frameRate = 60, Action? ground = null, Component? listener = null)
    {
        frameTime = 1f / frameRate;
        ground ??= () => AddBox(new Vector3(-60, -1, -60), new Vector3(60, 0, 60));
        ground();
        Controller = PlayerTemplate.Build();
        if (listener != null)
            Controller.Owner.Add(listener);
        Controller.SetUp(
            PlayerTemplate.PlaceModel(Assets.Load<Model>("models/characters/ct_trooper.glb"), "Character", Layers.Default),
            PlayerTemplate.PlaceModel(Assets.Load<Model>("models/arms/ct.glb"), "Arms", Layers.FirstPerson));
        Controller.Initialize(Team.Ct);
        controls = new SceneObject("Controls").Add(new Controls { Player = Controller });
    }

    public World World => test.World;

    public ListLogger Log => test.Log;

    public PlayerController Controller { get; }

    public MovementController Movement => Controller.Movement;

    public Vector3 Position => Controller.Transform.Position;

    /// <summary>The highest place of the feet since it was set.</summary>
    public float HighestY { get; set; }

    public void AddBox(Vector3 least, Vector3 greatest, Vector3 angles = default, int layer = Layers.Default)
    {
        var box = new SceneObject("Box") { Layer = layer };
        box.Transform.SetPose((least + greatest) / 2, Rotations.FromAngles(angles));
        box.Add(new BoxCollider { Size = greatest - least });
    }

    public void Place(Vector3 position)
    {
        Controller.Transform.Position = position;
        Controller.Initialize(Team.Ct);
        Hold(0.2f, default);
    }

    /// <summary>One frame.</summary>
    public void Step(PlayerInput input)
    {
        controls.Input = input;
        World.Step(frameTime);
        HighestY = Math.Max(HighestY, Position.Y);
    }

    /// <summary>Holds an input for a time that is a multiple of 1/30 s; a jump is pressed in the first frame.</summary>
    public void Hold(float seconds, PlayerInput input, float degreesPerSecond = 0)
    {
        int frames = (int)MathF.Round(seconds / frameTime);
        for (int i = 0; i < frames; i++)
        {
            Step(input with { Jump = input.Jump && i == 0, LookDelta = new Vector2(0, degreesPerSecond * frameTime) });
        }
    }

    public void Dispose() => test.Dispose();

    /// <summary>Hands the input over when the game does: in the frame step, before animators and cameras.</summary>
    sealed class Controls : Component
    {
        public required PlayerController Player { get; init; }

        public PlayerInput Input { get; set; }

        public override void Update(float seconds) => Player.ApplyInput(Input, seconds);
    }
}
