using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>Flies through a scene: W, A, S, D, Q and E move, the mouse looks while its right button is down.</summary>
public sealed class FreeCamera : Component
{
    const float MetresPerSecond = 5;
    const float DegreesPerPixel = 0.15f;

    public override void Update(float seconds)
    {
        Input input = World.Input;
        var way = new Vector3(input.Axis(Key.D, Key.A), input.Axis(Key.E, Key.Q), input.Axis(Key.W, Key.S));
        Transform.Position += Transform.Direction(way) * (MetresPerSecond * seconds);
        if (!input.IsDown(MouseButton.Right))
            return;
        Vector3 angles = Transform.Angles;
        Vector2 turn = input.MouseMotion * DegreesPerPixel;
        Transform.Rotation = Rotations.FromAngles(Math.Clamp(angles.X - turn.Y, -89, 89), angles.Y + turn.X);
    }
}
