using Quorvane.Engine;

namespace Quorvane.Zandrove.Kit;

/// <summary>Turns its element for as long as something takes.</summary>
public sealed class Spinner : CanvasElement
{
    const float DegreesPerSecond = 300;

    public override void Update(float seconds) =>
        Rectangle.Rotation = (Rectangle.Rotation - (DegreesPerSecond * World.Clock.RealFrameTime)) % 360;
}
