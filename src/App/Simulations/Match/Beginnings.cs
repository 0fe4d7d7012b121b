using System.Numerics;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>How lives begin: whether players look where they will go, and step off one after the other, as people do.</summary>
sealed class Beginnings
{
    /// <summary>From the moment in which a player may walk, in seconds.</summary>
    const double Beginning = 1.5;

    /// <summary>Whoever has come so far from where they appeared has stepped off, in metres.</summary>
    const float Step = 0.3f;

    /// <summary>In the middle of the picture, and nearer than this: a wall, in metres.</summary>
    const float WallMetres = 4;

    readonly Dictionary<PlayerController, Life> running = [];

    /// <summary>In seconds from the beginning.</summary>
    readonly List<double> steps = [];

    /// <summary>Between the view and the way, in degrees.</summary>
    readonly List<double> turns = [];
    int looks;
    int atWall;
    int lives;

    /// <summary>Through the eyes of the current world's player, several times a second and only while they may walk.</summary>
    public void Look(PlayerController player)
    {
        double now = player.World.Clock.Time;
        Vector3 place = player.Transform.Position;
        if (!running.TryGetValue(player, out Life? life))
        {
            foreach (PlayerController gone in running.Keys.Where(other => other.World == player.World).ToArray())
                running.Remove(gone);
            running.Add(player, life = new Life(now, place));
            lives++;
        }

        if (life.HasEnded)
            return;
        if (double.IsNaN(life.SteppedOff) && Vector3.Distance(place, life.Place) > Step)
            steps.Add(life.SteppedOff = now - life.Begin);
        Vector3 view = player.Aim.AimPivot.Forward;
        life.Views.Add(view with { Y = 0 });
        looks++;
        atWall += player.World.Physics.CastRay(player.Aim.ShotOrigin, view, WallMetres, out _, (int)Layers.BulletMask) ? 1 : 0;
        if (now - life.Begin < Beginning)
            return;
        life.HasEnded = true;
        if (place - life.Place is var way && way.Length() > 1)
            turns.Add(life.Views.Average(view => MathF.Abs(VectorMath.SignedAngle(view, way with { Y = 0 }, Vector3.UnitY))));
    }

    public string Describe()
    {
        steps.Sort();
        turns.Sort();
        return $"{lives} lives begin with a step after {Part(steps, 0.1):0.0}, {Part(steps, 0.5):0.0}, {Part(steps, 0.9):0.0} s (a tenth, half, nine tenths), {100.0 * atWall / Math.Max(looks, 1):0.0} % of the first {Beginning} s with a wall nearer than {WallMetres} m before the eyes, "
            + $"which are {Part(turns, 0.5):0}° beside the way, in one of ten lives {Part(turns, 0.9):0}°";

        static double Part(List<double> sorted, double share) => sorted.ElementAtOrDefault((int)(sorted.Count * share));
    }

    sealed class Life(double begin, Vector3 place)
    {
        public double Begin { get; } = begin;

        public Vector3 Place { get; } = place;

        public double SteppedOff { get; set; } = double.NaN;

        public List<Vector3> Views { get; } = [];

        public bool HasEnded { get; set; }
    }
}
