namespace Quorvane.Zandrove.Weapons;

/// <summary>What a bullet's power loses in the things that it goes through.</summary>
public static class SurfacePenetration
{
    /// <summary>Such things cost the same wherever they are hit; they have no far side worth looking for.</summary>
    public static bool IsThinSurface(SurfaceType surface) =>
        surface is SurfaceType.Glass or SurfaceType.Cardboard or SurfaceType.MetalGrate or SurfaceType.Character;

    /// <param name="thickness">Metres.</param>
    public static float PenetrationCost(SurfaceType surface, float thickness) => FlatCost(surface) ?? thickness * 100 * CostOfCentimetre(surface);

    /// <summary>How thick a surface may be for a bullet to come out again. Metres.</summary>
    public static float DeepestWay(SurfaceType surface, float power)
    {
        const float thickestPlank = 2;
        return FlatCost(surface) is { } cost ? cost < power ? thickestPlank : 0 : power / (100 * CostOfCentimetre(surface));
    }

    static float? FlatCost(SurfaceType surface) => surface switch
    {
        SurfaceType.Glass or SurfaceType.MetalGrate => 5,
        SurfaceType.Cardboard => 3,
        SurfaceType.Character or SurfaceType.ThinWood => 15,
        SurfaceType.ThinMetal => 20,
        _ => null,
    };

    static float CostOfCentimetre(SurfaceType surface) => surface switch
    {
        SurfaceType.Wood => 5,
        SurfaceType.Plaster => 10,
        SurfaceType.Tile => 15,
        SurfaceType.Brick => 20,
        SurfaceType.Concrete => 25,
        SurfaceType.Metal => 100,
        SurfaceType.SolidMetal => 200,
        _ => 1,
    };
}
