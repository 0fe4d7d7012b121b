using Quorvane.Relay;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>Whether players learn that somebody shoots at them before they are dead.</summary>
sealed class Deaths : HitListener
{
    /// <summary>After so many seconds without a shot at somebody, the next one is the first sign of another fight.</summary>
    const double Silence = 2;

    /// <summary>Seconds: what is lost within them is seen as one blow.</summary>
    const double Moment = 0.05;
    const int HeavyBlow = 60;

    /// <summary>Seconds from the first wound of somebody who had all their health. Nobody answers, or even turns, who is dead sooner.</summary>
    const double TooSoon = 0.5;

    /// <summary>By the victims' actor numbers.</summary>
    readonly Dictionary<int, Attack> attacks = [];
    readonly List<double> warnings = [];

    /// <summary>From the first wound to the death of those who were unhurt before, in seconds.</summary>
    readonly List<double> falls = [];
    int heavyBlows;

    /// <summary>Of those who died, how many had fired since the first shot at them.</summary>
    int answers;

    /// <summary>The relay's time of each player's last shot at an enemy, by actor number.</summary>
    readonly Dictionary<int, double> lastShots = [];

    /// <summary>Listens in the current world, for the length of its match.</summary>
    public void ListenTo(GameController game) => game.GameStarted.AddListener(_ =>
    {
        HitManager.Instance.AddListener(this);
        WeaponManager.Instance.ShotFired.AddListener(_ =>
        {
            if ((PlayerControls.Instance?.Simulator as MatchBot)?.Enemy is not { } enemy)
                return;
            lastShots[RelayNetwork.Client.LocalPlayer.ActorNumber] = RelayNetwork.Client.ServerTime;
            AttackOn(enemy.OwnerId).NoteShot(RelayNetwork.Client.ServerTime);
        });
    });

    public void OnHitEvent(HitEventArgs hit)
    {
        if (!hit.Victim.IsLocal)
            return;
        Attack attack = AttackOn(hit.Victim.ActorNumber);
        attack.NoteShot(hit.HitTime);
        double now = HitManager.Instance.World.Clock.Time;   // when the player sees it: several hits may arrive together
        if (now - attack.BlowTime >= Moment)
            (attack.Blow, attack.BlowTime) = (0, now);
        if (double.IsPositiveInfinity(attack.FirstWound))
            attack.FirstWound = now;
        attack.Blow += hit.Damage;
        attack.Lost += hit.Damage;
        attack.HeaviestBlow = Math.Max(attack.HeaviestBlow, attack.Blow);
        if (!hit.Victim.IsDead())
            return;
        warnings.Add(hit.HitTime - attack.Since);
        answers += lastShots.GetValueOrDefault(hit.Victim.ActorNumber) > attack.Since ? 1 : 0;
        heavyBlows += attack.HeaviestBlow >= HeavyBlow ? 1 : 0;
        if (attack.WasUnhurt)
            falls.Add(now - attack.FirstWound);
        attacks.Remove(hit.Victim.ActorNumber);
    }

    public void OnSuicideEvent(RelayPlayer player)
    {
    }

    public string Describe()
    {
        warnings.Sort();
        falls.Sort();
        return $"{Part(warnings, 0.1):0.0}, {Part(warnings, 0.5):0.0}, {Part(warnings, 0.9):0.0} s from the first shot at somebody to their death (a tenth, half, nine tenths), "
            + $"{100.0 * answers / Math.Max(warnings.Count, 1):0} % have fired back, {100.0 * heavyBlows / Math.Max(warnings.Count, 1):0} % lose {HeavyBlow} at one blow, who was unhurt falls {Part(falls, 0.5):0.00} s after their first wound, "
            + $"and {100.0 * falls.Count(static seconds => seconds < TooSoon) / Math.Max(falls.Count, 1):0} % of them within {TooSoon} s";

        static double Part(List<double> sorted, double share) => sorted.ElementAtOrDefault((int)(sorted.Count * share));
    }

    Attack AttackOn(int victim)
    {
        if (!attacks.TryGetValue(victim, out Attack? attack))
            attacks.Add(victim, attack = new Attack());
        return attack;
    }

    sealed class Attack
    {
        double last = double.NegativeInfinity;

        public double Since { get; private set; }

        public double BlowTime { get; set; }

        public int Blow { get; set; }

        public int HeaviestBlow { get; set; }

        public double FirstWound { get; set; } = double.PositiveInfinity;

        /// <summary>Health, in this life.</summary>
        public int Lost { get; set; }

        /// <summary>When this fight began.</summary>
        public bool WasUnhurt { get; private set; } = true;

        public void NoteShot(double time)
        {
            if (time - last > Silence)
                (Since, HeaviestBlow, FirstWound, WasUnhurt) = (time, 0, double.PositiveInfinity, Lost == 0);
            last = time;
        }
    }
}
