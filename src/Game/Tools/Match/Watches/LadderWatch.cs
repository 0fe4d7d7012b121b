using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// In the arms race all levels follow from kills and deaths: nobody rises or falls without one, or leaves a level out, and who has earned or
/// lost a level feels it soon.
/// </summary>
sealed class LadderWatch : MatchWatch, HitListener
{
    /// <summary>A hit goes to the client of whoever it concerns, and the new level comes back.</summary>
    const float Patience = 2;

    /// <summary>Until a client whose line was lost knows all levels again, and counts kills like the others.</summary>
    const double SecondsToSettle = 20;

    readonly Dictionary<int, Climber> climbers = [];
    ArmsRaceController? game;
    string? fault;
    bool isResultChecked;

    /// <summary>Nobody tells late clients of the kills before.</summary>
    bool hasSeenBeginning;

    public override void Describe(MatchDigest digest)
    {
        if (GameController.Instance is not ArmsRaceController)
            return;
        IReadOnlyList<RelayPlayer> players = RelayNetwork.Client.Room!.Players;
        for (int i = 0; i < players.Count; i++)
        {
            digest.Add("level", players[i].ActorNumber, players[i].GetLevel());
            digest.Add("time of the level", players[i].ActorNumber, players[i].GetLevelTime());
        }
    }

    public override string? FindFault(float seconds)
    {
        if (GameController.Instance is not ArmsRaceController current)
            return null;
        if (game == null)
        {
            game = current;
            HitManager.Instance.AddListener(this);
        }

        if (current.CurrentStateId != GameStateId.Running || !Conditions.IsCalm(RelayNetwork.Client.LocalPlayer.ActorNumber, SecondsToSettle))
        {
            climbers.Clear();
            fault = null;
            hasSeenBeginning = current.CurrentStateId < GameStateId.Running;
            return FindWrongResult();
        }

        foreach (RelayPlayer player in RelayNetwork.Client.Room!.Players)
        {
            Climber climber = Follow(player);
            if (!Conditions.IsCalm(player.ActorNumber, SecondsToSettle))
            {
                // Kills for the next level are only on the player's client, which begins anew when it comes back.
                climber.Forget();
                continue;
            }

            bool isLate = (climber.HasEarnedLevel || (climber.LostLevels > 0 && climber.Level > 0)) && !player.IsInactive;
            climber.LateFor = isLate ? climber.LateFor + seconds : 0;
            if (climber.LateFor > Patience)
                return $"{player} stays on level {climber.Level}: {climber}.";
        }

        return fault;
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (!hit.Victim.IsDead() || game!.CurrentStateId != GameStateId.Running)
            return;
        WeaponId weapon = hit.WeaponParameters.Id;
        if (weapon.IsKnife())
            Follow(hit.Victim).LostLevels++;
        Climber killer = Follow(hit.Shooter);
        if (killer.Level >= game.Weapons.Count || (weapon != game.Weapons[killer.Level].Id && !weapon.IsKnife()))
            return;
        killer.Kills++;
        killer.HasEarnedLevel |= weapon.IsKnife() || killer.Kills >= game.Weapons[killer.Level].Score;
        killer.MayRise |= Follow(hit.Victim).MayLead;   // a leader's fall is worth a level
    }

    public void OnSuicideEvent(RelayPlayer player) => Follow(player).LostLevels++;

    /// <summary>Before each kill and each look: the level may have changed since.</summary>
    Climber Follow(RelayPlayer player)
    {
        int level = player.GetLevel();
        double time = player.GetLevelTime();
        if (climbers.TryGetValue(player.ActorNumber, out Climber? known) && known.Since == time)
            return known;
        var climber = climbers[player.ActorNumber] = new Climber(level, time) { MayLead = level > 0 || (known?.MayLead ?? !hasSeenBeginning) };
        if (known == null)
        {
            // Perhaps by a kill just before the first look.
            climber.MayRise = climber.MayFall = !hasSeenBeginning;
            return climber;
        }

        int steps = level - known.Level;
        if (steps > 0 ? steps > 1 || !(known.HasEarnedLevel || known.MayRise) : !known.MayFall && -steps > known.LostLevels)
            fault ??= $"{player} came from level {known.Level} to {level}: {known}.";

        // Who has fallen by the knife after a kill rises first. On the lowest level there is nothing more to lose.
        if (steps > 0)
        {
            climber.LostLevels = known.LostLevels;
            FindNewLeaders(time);
        }
        else if (level > 0)
            climber.LostLevels = Math.Max(0, known.LostLevels + steps);
        return climber;
    }

    /// <summary>Somebody has risen. Until then even a leader who has fallen to the lowest level remains the leader.</summary>
    void FindNewLeaders(double time)
    {
        foreach (Climber climber in climbers.Values)
            climber.MayLead &= climber.Level > 0 || climber.Since > time;
    }

    /// <summary>Who has won stands at the end of the ladder, unless all others had left.</summary>
    string? FindWrongResult()
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        if (isResultChecked || room.GetStateId() < GameStateId.Winners)
            return null;
        isResultChecked = true;
        RelayPlayer winner = room.GetWinners().FirstPlace;
        return winner.GetLevel() == game!.Weapons.Count || !room.Players.HaveBothSides() ? null : $"{winner} has won on level {winner.GetLevel()} of {game.Weapons.Count}.";
    }

    /// <param name="since">Server time at which the player came to the level.</param>
    sealed class Climber(int level, double since)
    {
        public int Level => level;

        public double Since => since;

        public int Kills { get; set; }

        public bool HasEarnedLevel { get; set; }

        /// <summary>A level may be earned without <see cref="HasEarnedLevel"/>.</summary>
        public bool MayRise { get; set; }

        /// <summary>Levels may be lost that <see cref="LostLevels"/> doesn't count.</summary>
        public bool MayFall { get; set; }

        /// <summary>The player may be the best of their side, as the others know it.</summary>
        public bool MayLead { get; set; }

        /// <summary>More than one when the player asked for death twice, changing sides and back.</summary>
        public int LostLevels { get; set; }

        public float LateFor { get; set; }

        /// <summary>Whatever happened until now may count or not.</summary>
        public void Forget()
        {
            Kills = LostLevels = 0;
            HasEarnedLevel = false;
            MayRise = MayFall = true;
            LateFor = 0;
        }

        public override string ToString() => $"{Kills} kills, earned a level: {HasEarnedLevel}, lost {LostLevels}";
    }
}
