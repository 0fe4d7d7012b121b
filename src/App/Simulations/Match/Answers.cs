using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>How soon players fire at an enemy who stands free before them, and whether they stand about while others fight.</summary>
sealed class Answers
{
    /// <summary>Who is in the middle of the picture is seen: to each side of the aim, in degrees, and in metres.</summary>
    const float MiddleDegrees = 20, EnemyMetres = 25;

    /// <summary>An enemy who is gone for so many seconds is another one when they come back.</summary>
    const float SecondsAway = 0.5f;

    /// <summary>Whoever has seen nobody for so long meets somebody new. They have fought until then.</summary>
    const float SecondsOfPeace = 1.5f;

    /// <summary>Slower than this, in metres a second, and without a shot for so many seconds, a player stands about.</summary>
    const float StandingSpeed = 0.5f, Silence = 0.6f;

    /// <summary>Chest and hips, in metres above the feet.</summary>
    static readonly float[] Heights = [1.25f, 0.85f];

    readonly Dictionary<World, Sight> sights = [];
    readonly List<double> delays = [];
    int unanswered;
    int looks;
    int standing;

    /// <summary>Looks about in the current world. Several times a second.</summary>
    public void Look(PlayerController player)
    {
        if (!sights.TryGetValue(player.World, out Sight? sight))
            sights.Add(player.World, sight = new Sight());
        float now = player.SimulationTime;
        if (now < sight.Last)
            sight.Since = sight.Last = float.NegativeInfinity;   // another life
        float lastShot = player.Weaponry.CurrentWeapon is GunController gun ? now - (gun.Time - gun.LastShotTime) : now;
        bool isNear = IsAnybodyThere(player, float.MaxValue);
        looks += isNear ? 1 : 0;
        standing += isNear && player.Movement.Data.HorizontalSpeed < StandingSpeed && now - lastShot > Silence ? 1 : 0;
        if (IsAnybodyThere(player, MiddleDegrees))
        {
            if (now - sight.Last > SecondsOfPeace)
                (sight.Since, sight.IsAnswered) = (now, now - lastShot < SecondsOfPeace);   // a fight that goes on begins nothing
            sight.Last = now;
        }

        if (sight.IsAnswered || float.IsNegativeInfinity(sight.Since))
            return;
        if (lastShot >= sight.Since)
            delays.Add(lastShot - sight.Since);
        else if (now - sight.Last > SecondsAway)
            unanswered += sight.Last - sight.Since > SecondsAway ? 1 : 0;
        else
            return;
        sight.IsAnswered = true;
    }

    public string Describe()
    {
        delays.Sort();
        return $"the first shot {Part(0.5):0.0} s after an enemy stands free in the middle of the picture, in one of ten cases {Part(0.9):0.0} s, {100.0 * unanswered / Math.Max(unanswered + delays.Count, 1):0} % of {unanswered + delays.Count} without a shot, "
            + $"{100.0 * standing / Math.Max(looks, 1):0} % of the time with one in sight spent standing about";

        double Part(double share) => delays.ElementAtOrDefault((int)(delays.Count * share));
    }

    /// <param name="degrees">To each side of the view.</param>
    static bool IsAnybodyThere(PlayerController player, float degrees)
    {
        Vector3 eye = player.Aim.ShotOrigin, view = player.Aim.AimPivot.Forward with { Y = 0 };
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 way = other.Transform.Position - player.Transform.Position;
            if (other.Team == player.Team || other.Health < 1 || way.Length() > EnemyMetres || other.OwnerPlayer?.IsUntouchable(RelayNetwork.Client.ServerTime) == true
                || MathF.Abs(VectorMath.SignedAngle(view, way with { Y = 0 }, Vector3.UnitY)) > degrees)
                continue;
            if (Array.TrueForAll(Heights, height => !player.World.Physics.CastLine(eye, other.Transform.Position + new Vector3(0, height, 0), out _, (int)Layers.BulletMask)))
                return true;
        }

        return false;
    }

    sealed class Sight
    {
        /// <summary>From when to when somebody was seen.</summary>
        public float Since { get; set; } = float.NegativeInfinity;

        public float Last { get; set; } = float.NegativeInfinity;

        public bool IsAnswered { get; set; }
    }
}
