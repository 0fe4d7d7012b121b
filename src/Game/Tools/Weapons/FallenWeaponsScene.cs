using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Level;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>All weapons after they have fallen out of a hand, as somebody sees them who walks by, in the sun and in the shade.</summary>
public static class FallenWeaponsScene
{
    const int Columns = 5;

    /// <summary>Of the nearest row from the eyes. There must be clear ground for all of them: the places of films have it.</summary>
    const float Metres = 3;

    public static void Register()
    {
        Scenes.Register("Fallen Weapons", _ => Build("square-light"));
        Scenes.Register("Fallen Weapons Dusk", _ => Build("observatory-shade"));
    }

    static void Build(string place)
    {
        FilmPlace ground = Assets.Load<Dictionary<string, FilmPlace>>(FilmPlace.Path)[place];
        LevelObjects.Build(ground.Level);
        Layers.SetUp(World.Current.Physics);
        Transform viewer = new SceneObject("Viewer").Transform;
        viewer.SetPose(ground.Position, Rotations.FromAngles(0, ground.Yaw));
        Transform eyes = new SceneObject("Eyes").With(new Camera { FieldOfView = 60, Grading = new ColorGrading() }).Transform;
        eyes.Position = viewer.Point(new Vector3(0, 1.62f, 0));
        eyes.LookAt(viewer.Point(new Vector3(0, 0, Metres + 1)));

        WeaponManager.Instance.InitializeAll();
        var pool = new WeaponDropPool(
            WeaponManager.Instance.Weapons, 1, ResourceUtil.LoadRequired<WeaponDropParameters>(WeaponDropParameters.Path), new SceneObject("Ground"));
        int count = 0;
        foreach (WeaponParameters weapon in WeaponManager.Instance.Weapons)
        {
            float right = (count % Columns) - ((Columns - 1) / 2f);
            float forward = Metres + (count / Columns * 0.9f);
            pool.GetFromPool(weapon.Id).Launch(count++, new WeaponDropState
            {
                WeaponId = weapon.Id,
                Position = viewer.Point(new Vector3(right, 1.2f, forward)),
                Rotation = new Vector3(0, ground.Yaw + 90, 0),
            });
        }
    }
}
