using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>
/// Deaths that nobody could have escaped, however well they play: by somebody whom they hadn't seen, who had just come round a corner, or of whom they saw
/// next to nothing.
/// </summary>
sealed class LostChances : HitListener
{
    /// <summary>Whoever had their killer before their eyes so shortly before their death knows who it was.</summary>
    const double SecondsOfMemory = 3;

    /// <summary>Whoever is dead so soon after their killer came into sight had no time to aim, in seconds.</summary>
    const double TooSoon = 1;

    /// <summary>Whoever is out of sight for no longer than this was hidden by a post or a leaf, and surprises nobody. Seconds.</summary>
    const double SecondsHidden = 1;

    /// <summary>A killer who is less high in the picture than this is a speck, in degrees: what shows of somebody at 40 m in the open, or of half of them at 20 m.</summary>
    const float SpeckDegrees = 2.5f;

    /// <summary>Of somebody who stands, from the ground up, in metres.</summary>
    static readonly float[] Heights = [0.15f, 0.45f, 0.85f, 1.25f, 1.6f];
    const float MetresOfHeight = 0.36f;

    /// <summary>By the world of who sees and the enemy's actor number.</summary>
    readonly Dictionary<(World Viewer, int Enemy), Sight> sights = [];
    int deaths;
    int unseen;
    int surprised;
    int bySpecks;
    int lost;

    /// <summary>Listens in the current world, for the length of its match.</summary>
    public void ListenTo(GameController game) => game.GameStarted.AddListener(_ => HitManager.Instance.AddListener(this));

    /// <summary>Through the eyes of the current world's player, several times a second.</summary>
    public void Look(PlayerController player)
    {
        double now = player.World.Clock.Time;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.Team == player.Team || other.Health < 1 || CountSeen(player, other) is not (> 0 and var parts))
                continue;
            lock (sights)
            {
                if (!sights.TryGetValue((player.World, other.OwnerId), out Sight? sight))
                    sights.Add((player.World, other.OwnerId), sight = new Sight());
                if (now - sight.Last > SecondsHidden)
                    sight.Since = now;
                sight.Last = now;
                sight.IsSpeck = parts * MetresOfHeight < MathF.Tan(float.DegreesToRadians(SpeckDegrees)) * Vector3.Distance(player.Transform.Position, other.Transform.Position);
                if (BotViews.SeesEnemy(player, other))
                    sight.InPicture = now;
            }
        }
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (!hit.Victim.IsLocal || !hit.Victim.IsDead())
            return;
        World world = HitManager.Instance.World;
        double now = world.Clock.Time;
        lock (sights)
        {
            Sight? sight = sights.GetValueOrDefault((world, hit.Shooter.ActorNumber));
            bool isSpeck = sight?.IsSpeck == true, isUnseen = sight == null || now - sight.InPicture > SecondsOfMemory, isSurprised = !isUnseen && now - sight!.Since < TooSoon;
            deaths++;
            unseen += isUnseen ? 1 : 0;
            surprised += isSurprised ? 1 : 0;
            bySpecks += isSpeck ? 1 : 0;
            lost += isUnseen || isSurprised || isSpeck ? 1 : 0;
        }
    }

    public void OnSuicideEvent(RelayPlayer player)
    {
    }

    public string Describe() =>
        $"{Percent(lost)} of {deaths} die without a chance: {Percent(unseen)} by somebody whom they haven't seen, {Percent(surprised)} within {TooSoon} s of their killer's sight, {Percent(bySpecks)} by a speck";

    /// <summary>How many parts of somebody's height are in sight, wherever the player looks.</summary>
    static int CountSeen(PlayerController player, PlayerController other)
    {
        int count = 0;
        foreach (float height in Heights)
            count += player.World.Physics.CastLine(player.Aim.ShotOrigin, other.Transform.Position + new Vector3(0, height, 0), out _, (int)Layers.BulletMask) ? 0 : 1;
        return count;
    }

    string Percent(int part) => $"{100.0 * part / Math.Max(deaths, 1):0.0} %";

    sealed class Sight
    {
        /// <summary>From when to when nothing stood between them, and when the enemy was last before the player's eyes.</summary>
        public double Since { get; set; }

        public double Last { get; set; } = double.NegativeInfinity;

        public double InPicture { get; set; } = double.NegativeInfinity;

        /// <summary>When they were last in sight.</summary>
        public bool IsSpeck { get; set; }
    }
}
