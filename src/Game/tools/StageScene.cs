using Quorvane.Engine;

namespace Quorvane.Zandrove.Tools;

/// <summary>A level with soldiers and first-person arms, to look at and to measure.</summary>
public static class StageScene
{
    public static void Build(Scene scene)
    {
    }
}
