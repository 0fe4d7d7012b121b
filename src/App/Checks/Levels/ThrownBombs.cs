using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>Throws bombs all over a level. One that nobody can fetch again costs the attackers the round.</summary>
static class ThrownBombs
{
    const int Count = 900;
    const int SecondsToRest = 6;
    const float FrameTime = 1 / 60f;

    public static LevelMeasure Measure(World world, IReadOnlyList<Vector3> places)
    {
        Layers.SetUp(world.Physics);
        var pool = new WeaponDropPool(
            [WeaponResources.LoadParameters(WeaponId.Bomb)], 1, ResourceUtil.LoadRequired<WeaponDropParameters>(WeaponDropParameters.Path), new SceneObject("Drops"));
        var random = new WorldRandom(1);
        var bombs = new WeaponDropController[Count];
        for (int i = 0; i < Count; i++)
        {
            Vector3 hand = places[random.Range(0, places.Count)] + new Vector3(0, 1.4f, 0);
            Vector3 way = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(random.Range(-70f, 20f), random.Range(0f, 360f)));
            bombs[i] = pool.GetFromPool(WeaponId.Bomb);
            bombs[i].Launch(i, new WeaponDropState(0, WeaponId.Bomb, 0, hand, new Vector3(0, i * 40, 0), way, 1, 0, 0));
        }

        for (float time = 0; time < SecondsToRest; time += FrameTime)
            world.Step(FrameTime);

        Vector3[] lost = [.. bombs.Select(static bomb => bomb.Transform.Position).Where(bomb => !places.Any(place => WeaponTakeController.ReachesBomb(place, bomb)))];
        return new("bombs out of reach", lost.Length, $"of {Count}", null, 0,
            string.Join(", ", lost.Select(static place => FormattableString.Invariant($"({place.X:0.#}, {place.Y:0.#}, {place.Z:0.#})"))));
    }
}
