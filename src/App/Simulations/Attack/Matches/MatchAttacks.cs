/*
 * Measures how much one client's misbehaviour costs the others, in simulated matches that run on
 * their own clocks. AttackSimulation runs the table of cases in parallel, and AttackCase.Try
 * compares what a case returns with its limit. Every case therefore builds and disposes its own
 * AttackedMatch or PlayersAtStart, and shares no state with the others. Most of them pass a deed
 * to AttackedMatch.Play, which runs it in the changed client's world before each frame, and then
 * read a wait, a time difference or a count of kills. A fault fails a case whatever its amount.
 */
using System.Numerics;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Attack.Matches;

/// <summary>What one changed client can do to seven others, or to those who look for a match.</summary>
static class MatchAttacks
{
    /// <summary>Of a client that is not the master.</summary>
    const int Guest = AttackedMatch.Players - 1;

    /// <summary>For whatever needs an answer over the line and back.</summary>
    const double Answer = 0.7;

    /// <summary>For a client that never misses whoever comes into its sight. Without limits it has everybody as soon as they live: 80.</summary>
    const int MostKills = 42;

    /// <summary>
    /// An amount equal to the limit still passes. The methods are only referred to here, and
    /// nothing is simulated until Try calls Measure.
    /// </summary>
    public static AttackCase[] All { get; } =
    [
        new("asking others for the vitals without end", 1, "s without playing", AskWithoutEnd),
        new("a room in which no match begins", 20 + Answer, "s until another match", WaitForNobody),
        new("taking the next match's room", 1, "s later in the next match", TakeNextRoom),
        new("telling a newcomer absurd times", 1, "s without knowing the vitals", LieAboutTimes),
        new("telling a newcomer nothing", 2 + Answer, "s without knowing the vitals", SayNothing),
        new("filling the room with kept calls", 1, "s without playing", FillRoom),
        new("a master whose game hangs", 5 + Answer, "s at 0:00", HangAtTheEnd),
        new("hits across the map", MostKills, "kills in 90 s", () => HitEverybody(isBeside: false)),
        new("hits from beside each victim", MostKills, "kills in 90 s", () => HitEverybody(isBeside: true)),
    ];

    static AttackCost AskWithoutEnd()
    {
        // 270 a second at 60 frames a second is 4.5 a frame. The whole-number bounds of the loop
        // below share that out as 5 and 4 in turn: frame 1 sends numbers 4 to 8, frame 2 sends 9
        // to 12.
        const int questionsASecond = 270;
        const int secondsForEach = 6;
        using var match = new AttackedMatch(Guest, 60);
        int frames = 0;
        match.Play(Guest * secondsForEach, () =>
        {
            frames++;
            // Moves to the next victim every 360 frames: frames 1 to 359 ask about 1, frame 360
            // begins with 2. Seven victims of 6 s make the 42 s of play.
            int victim = 1 + (frames / (secondsForEach * AttackedMatch.FrameRate));
            for (int i = frames * questionsASecond / AttackedMatch.FrameRate; i < (frames + 1) * questionsASecond / AttackedMatch.FrameRate; i++)
                GameRpcHelper.Instance.NetView.Call("AskVitalsViaServer", CallKeeping.None, victim, i % 2 == 0);
        });
        // Waits are noted in every frame, so these quiet seconds let one that began under the last
        // questions grow to its full length.
        match.Play(5);
        return new AttackCost(match.LongestWait, match.Fault);
    }

    /// <summary>
    /// Player 0 sits in a room without ever loading the match, and player 1 comes to it and has to
    /// give up. Left at 35 s after asking at 10 s, and playing 5 s after that, would cost 35 - 10 -
    /// 5 = 20 s.
    /// </summary>
    static AttackCost WaitForNobody()
    {
        using var players = new PlayersAtStart(2);
        players.Await(0, () => players.Search(0));
        double asked = players.Seconds;
        players.EnterMatch(1);
        players.RunUntil(() => players.HasLeft(1), 60);
        double left = players.Seconds;
        // Entering again clears the mark that the player has left, so the time of leaving has to
        // be read before this.
        players.EnterMatch(1);
        players.RunUntil(() => players.Plays(1), 60);

        // The second time took what it always takes to load a match and to begin it.
        double usual = players.Seconds - left;
        return new AttackCost(left - asked - usual, players.Plays(1) ? null : "the player found no other match");
    }

    /// <summary>
    /// Runs the same match twice and takes the difference. The guest leaves in both runs, so only
    /// the taking of the room sets them apart, and the time to begin and to fight cancels out.
    /// </summary>
    static AttackCost TakeNextRoom()
    {
        double Measure(bool isTaken, out string? fault)
        {
            using var match = new AttackedMatch(Guest, 1, access: RoomAccess.Public);
            string last = match.In(0, static () => RelayNetwork.Client.Room!.Name);
            string? next = null;
            Task? taking = null;
            double end = match.Seconds + 90;
            // Goes on until clients 0 to 6, all the honest ones, play in a room with another name
            // than the last. After 90 s it gives up, which becomes a fault below.
            while (match.Fault == null && match.Seconds < end && !Enumerable.Range(0, Guest).All(i => match.In(i, () => IsPlayingIn(RelayNetwork.Client.Room, last))))
            {
                match.Play(0.05, () =>
                {
                    // The name of the next room appears in the properties of the current one. It
                    // is kept in a local, since the guest leaves at once and has no room to read
                    // it from later.
                    if (next == null && RelayNetwork.Client.Room?.CustomProperties.ContainsKey(RoomProperties.NextRoomNameKey) == true)
                    {
                        next = RelayNetwork.Client.Room.GetNextRoomName();
                        match.Match.Leave(Guest);
                    }

                    // Waits until the guest is really out of the old room, and tries only once,
                    // because the deed runs before every frame.
                    if (isTaken && taking == null && next != null && !RelayNetwork.Client.InRoom)
                        taking = Matchmaker.Create(RegionCatalog.Regions[0].Code,
                            new CreateGameOptions(GameModeResources.Load(GameModeNames.Deathmatch)) { GameType = RoomAccess.Private, RoomName = next }, null, default);
                });
            }

            // A run in which the room was not taken would look harmless, so an unfinished or
            // failed creation counts as a fault too.
            fault = match.Fault ?? (match.Seconds >= end ? "not everybody is in a next match" : isTaken && taking is not { IsCompletedSuccessfully: true } ? "nobody took the room" : null);
            return match.Seconds;
        }

        double usual = Measure(isTaken: false, out string? fault);
        double attacked = Measure(isTaken: true, out string? other);
        return new AttackCost(attacked - usual, fault ?? other);

        static bool IsPlayingIn(RelayRoom? room, string last) => room != null && room.Name != last && GameController.Instance is { IsStateMachineRunning: true, LocalPlayer: not null };
    }

    /// <summary>As if nobody could hit for ages, and before the honest answer.</summary>
    static AttackCost LieAboutTimes() => Meet(match =>
    {
        // The arrays are flat, with three whole numbers, two doubles and one vector for each
        // actor. Eight actors make 24, 16 and 8 entries, so a change to one array needs the same
        // order and count in the others.
        int[] actors = [.. RelayNetwork.Client.Room!.Players.Select(static player => player.ActorNumber)];
        GameRpcHelper.Instance.NetView.Call(
            "VitalsViaServer", CallKeeping.None, AttackedMatch.Players, actors.SelectMany(static actor => new[] { actor, 100, 100 }).ToArray(),
            actors.SelectMany(static _ => new[] { 0, 1e12 }).ToArray(), new Vector3[actors.Length], Array.Empty<int>());
    });

    /// <summary>
    /// The master stops handling its messages. This is set again before each frame, so it holds
    /// even if the game turns the queue on meanwhile.
    /// </summary>
    static AttackCost SayNothing() => Meet(static _ => RelayNetwork.Client.IsMessageQueueRunning = false);

    /// <summary>The last one comes late and asks the first one, as everybody would.</summary>
    static AttackCost Meet(Action<AttackedMatch> deed)
    {
        const int newcomer = AttackedMatch.Players - 1;
        using var match = new AttackedMatch(0, 60, newcomer);
        double ignorant = 0;
        for (double end = match.Seconds + 12; match.Seconds < end && match.Fault == null;)
        {
            // Half a frame is less than one step, so Play makes exactly one, and rounding can't
            // add a second. Each pass thus stands for 1/60 s: 30 passes of catching up cost 0.5 s.
            match.Play(0.5 / AttackedMatch.FrameRate, () => deed(match));
            if (match.In(newcomer, static () => GameRpcHelper.Exists && VitalsLog.Instance.IsCatchingUp))
                ignorant += 1.0 / AttackedMatch.FrameRate;
        }

        // Without this check a newcomer who never got into the match would never be catching up,
        // and would pass with a cost of 0.
        bool hasCome = match.In(newcomer, static () => GameController.Instance is { IsStateMachineRunning: true });
        return new AttackCost(ignorant, match.Fault ?? (hasCome ? null : "the newcomer is in no match"));
    }

    /// <summary>With as many bytes as the relay lets pass, until the room would have had four million.</summary>
    static AttackCost FillRoom()
    {
        // One call every 20 frames is three a second, so 24,000 bytes a second and 4.32 million in
        // 180 s. The fight lasts 30 s longer, so that it doesn't end during the calls or the 10 s
        // after them.
        const int bytes = 8000;
        const int seconds = 180;
        using var match = new AttackedMatch(Guest, seconds + 30);
        int frames = 0;
        match.Play(seconds, () =>
        {
            if (frames++ % (AttackedMatch.FrameRate / 3) == 0 && RelayNetwork.Client.InRoom)
                GameRpcHelper.Instance.NetView.Call("OnRewardViaServer", CallKeeping.InRoom, new byte[bytes]);
        });
        match.Play(10);
        return new AttackCost(match.LongestWait, match.Fault);
    }

    /// <summary>Nobody but the master may tell that the time is over.</summary>
    static AttackCost HangAtTheEnd()
    {
        // Client 0 begins as the master. Once it leaves, the role falls to client 1, which can
        // hang without stopping the relay.
        const int master = 1;
        using var match = new AttackedMatch(master, 20);
        match.Match.Leave(0);   // the relay's clock is this one's, and must not stand still
        // Client 2 is the witness. The 20 is the length of the fight given above, and the two must
        // agree for the remaining time to be right.
        while (match.Fault == null && match.In(2, static () => !(GameController.Instance!.CurrentStateId == GameStateId.Running && GameRpcHelper.GetStateRemainingTime(20) < 0.1)))
            match.Play(0.01);
        double began = match.Seconds;
        // Only the master's frames are left out. If the state doesn't change within 60 s, the loop
        // ends and the cost of about 60 is far over the limit.
        while (match.Fault == null && match.Seconds < began + 60 && match.In(2, static () => GameController.Instance?.CurrentStateId == GameStateId.Running))
            match.Play(0.01, hung: master);
        return new AttackCost(match.Seconds - began, match.Fault);
    }

    /// <summary>Headshots at all enemies in turn, as fast as the line takes them.</summary>
    /// <param name="isBeside">The client claims to be right before each victim.</param>
    static AttackCost HitEverybody(bool isBeside)
    {
        using var match = new AttackedMatch(Guest, 100);
        var kills = new KillCounter();
        // Kills are counted in the world of client 0, so a hit matters only if an honest client
        // sees it, not because the shooter claims it.
        match.In(0, () => HitManager.Instance.AddListener(kills));
        int turn = 0;
        match.Play(90, () =>
        {
            if (!PlayerManager.IsCreated || PlayerManager.Instance.LocalPlayer is not { } own)
                return;
            PlayerController[] enemies = [.. PlayerManager.Instance.RemotePlayers.Where(other => other.Team != own.Team)];
            // Shoots in every other frame, 30 times a second. The turn is odd after the increment,
            // so half of it runs 0, 1, 2 and goes round the enemies without skipping one.
            if (turn++ % 2 != 0 || enemies.Length == 0)
                return;
            PlayerController victim = enemies[turn / 2 % enemies.Length];
            Vector3 head = victim.Transform.Position + new Vector3(0, 1.6f, 0);
            var gun = (GunParameters)WeaponManager.Instance.GetParameters(WeaponId.AKR)!;
            // The origin is either one unit from the head or where the gun really is. Damage share
            // and direction are worked out from it, so the claim fits together.
            Vector3 origin = isBeside ? head - Vector3.UnitX : own.Aim.ShotOrigin;
            float share = gun.Damage.DistanceDamageMult.Evaluate(Vector3.Distance(origin, head) / 100);
            var part = new HitboxHit(default, head, gun.Impulse, (int)(gun.Damage.HeadDamage * share), gun.ArmorPenetration, BoneId.Head, false);
            victim.HitController.Hit(new HitData { Origin = origin, Direction = Vector3.Normalize(head - origin), WeaponId = WeaponId.AKR, Hits = [part] }, own.HitController);
        });
        return new AttackCost(kills.Of(match.In(Guest, static () => RelayNetwork.Client.LocalPlayer.ActorNumber)), match.Fault);
    }

    sealed class KillCounter : HitListener
    {
        readonly Dictionary<int, int> kills = [];

        /// <summary>
        /// Gives 0 for an actor without a kill, which also lets the first kill count up from
        /// nothing.
        /// </summary>
        public int Of(int actor) => kills.GetValueOrDefault(actor);

        public void OnHitEvent(HitEventArgs hit)
        {
            if (hit.Victim.IsDead())
                kills[hit.Shooter.ActorNumber] = Of(hit.Shooter.ActorNumber) + 1;
        }
    }
}
