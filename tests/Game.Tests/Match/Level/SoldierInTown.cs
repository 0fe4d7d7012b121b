using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Tools;

namespace Quorvane.Zandrove.Tests.Match.Level;

/// <summary>A soldier in a built level, and somebody who looks at them from one place after the other, in a small window that is not shown.</summary>
sealed class SoldierInTown : IDisposable
{
    static readonly Vector3 EyeHeight = new(0, 1.62f, 0);

    readonly World.Scope scope;
    readonly WorldRandom random = new(5);
    readonly IReadOnlyList<Vector3> places;

    public SoldierInTown()
    {
        scope = World.Enter();
        LevelObjects.Build("square");
        Eyes = new SceneObject("Eyes").Add(new Camera());
        Soldier = FightStage.PlaceSoldier(new FilmSoldier { Model = "ct_trooper", Position = default });
        World.Step(1 / 60f);
        places = new WalkMap(World, LevelFile.Read("square").SpawnZones[0].Centre).Places;
    }

    public GameWindow Window { get; } = new("test", 256, 144, visible: false);

    public World World { get; } = new();

    public Camera Eyes { get; }

    public SceneObject Soldier { get; }

    /// <summary>Puts both somewhere else, where players can stand.</summary>
    /// <param name="isInSight">Whether the eyes see the soldier's waist.</param>
    public void Move(float mostDistance, bool isInSight)
    {
        Vector3 eye, place;
        do
            (eye, place) = (places[random.Range(0, places.Count)] + EyeHeight, places[random.Range(0, places.Count)]);
        while (Vector3.Distance(eye, place) < 4 || Vector3.Distance(eye, place) > mostDistance || IsClear(eye, place + Vector3.UnitY) != isInSight);
        Eyes.Transform.Position = eye;
        Soldier.Transform.Position = place;
    }

    public bool Sees(Vector3 point) => IsClear(Eyes.Transform.Position, point);

    public void SetShadow(bool isThrown)
    {
        foreach (Renderer renderer in Soldier.GetAllBelow<Renderer>())
            renderer.CastsShadow = isThrown;
    }

    public void Dispose()
    {
        scope.Dispose();
        World.Dispose();
        Window.Dispose();
    }

    bool IsClear(Vector3 eye, Vector3 point) => !World.Physics.CastLine(eye, point, out _, (int)Layers.BulletMask);
}
