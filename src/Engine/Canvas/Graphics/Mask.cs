namespace Quorvane.Engine;

/// <summary>Shows the children of an element only inside its rectangle, with round corners if wanted.</summary>
public sealed class Mask : CanvasElement, IMask
{
    float radius;

    /// <summary>In canvas units, limited to half of the shorter side: a large one makes a circle. The innermost round mask counts.</summary>
    public float Radius
    {
        get => radius;
        set => Set(ref radius, value);
    }
}

/// <summary>An element that cuts off what its children show outside of it.</summary>
interface IMask
{
    float Radius => 0;
}
