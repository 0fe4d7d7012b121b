using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Tools;

/// <summary>Any weapon in anybody's hands, at any moment of all that can be done with it, and each of its sounds by a key.</summary>
public static class WeaponScene
{
    public const string Name = "Weapons";

    public static void Register() => Scenes.Register(Name, _ => Build().Owner.Add(new WeaponKeys()));

    /// <summary>The stage in a bright place of a level, or in one that fights are filmed in.</summary>
    public static WeaponStage Build(FilmPlace? place = null)
    {
        place ??= new FilmPlace { Level = "square", Position = new Vector3(0.6f, 0, 4.8f), Yaw = 147 };
        LevelObjects.Build(place.Level);
        return new SceneObject("Stage").Add(new WeaponStage { Place = place.Position, Yaw = place.Yaw });
    }
}
