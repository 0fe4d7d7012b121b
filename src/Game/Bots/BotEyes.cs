using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// Whom a bot notices: enemies before its eyes, a moment after they came into sight. It remembers where it lost them, and where it heard
/// a fight.
/// </summary>
sealed class BotEyes(BotSkill skill, WorldRandom random)
{
    const float SecondsBetweenLooks = 0.1f;

    /// <summary>To each side. What a player has on the screen.</summary>
    const float ViewDegrees = 50;

    /// <summary>Steps that are so near are heard, and whoever runs from farther away.</summary>
    const float StepsMetres = 2.5f;
    const float RunningMetres = 4;
    const float RunningSpeed = 3;
    const float ShotsMetres = 40;
    const float ShotsMetresOnDuty = 20;

    /// <summary>Not everybody runs to each fight.</summary>
    const float Curiosity = 0.5f;
    const float CuriosityOnDuty = 0.3f;

    /// <summary>
    /// Two friends who are so near to an enemy, in metres, and nearer than the bot, have a fight of their own: those who all ran there saw each other's
    /// necks.
    /// </summary>
    const float OfFriendsFight = 10;
    const int EnoughFriends = 2;

    /// <summary>An enemy who was in sight a moment ago is expected, and so is one who comes where the bot stands and watches.</summary>
    const float ExpectedSeconds = 2;
    const float ExpectedShare = 0.75f;

    /// <summary>Whoever is shot at knows that there is somebody, and turns to them sooner.</summary>
    const float AlarmedShare = 0.5f;
    const float WatchedDegrees = 15;
    const float StandingSpeed = 0.5f;
    const float SecondsToForget = 6;

    /// <summary>Whoever is hidden for no longer than this, by a post or a friend, surprises nobody.</summary>
    const float SecondsHidden = 1;

    /// <summary>How much nearer another enemy must be before the bot turns away from the one whom it fights, and who is so near that nobody overlooks them, in metres.</summary>
    const float Loyalty = 0.45f, FaceToFace = 3;

    /// <summary>As if an enemy was so much farther away for each friend who fires at them already: several enemies are several fights. Not for those within so many metres.</summary>
    const float OfFriends = 0.6f, OwnFight = 6;

    /// <summary>How much nearer whoever hurts the bot seems to it, for some seconds.</summary>
    const float OfAttacker = 0.3f, SecondsOfAttacker = 2;

    /// <summary>The part of its reaction after which a startled bot turns to whoever stands before it.</summary>
    const float TurnsAfter = 0.4f;

    /// <summary>
    /// From one enemy to the next, in seconds. The fight has begun: whoever was surprised anew by each of three who stood before them never fired.
    /// </summary>
    const float QuickestTurn = 0.2f;

    /// <summary>Who looks so near past somebody aims at them: farther away it counts in metres, or else at whoever stands beside them.</summary>
    const float AimingDegrees = 7, AimingMetres = 1.5f;

    /// <summary>One looks on at whom one has fought while they fall, for so many seconds, unless somebody else hurts one.</summary>
    const float SecondsOfFall = 0.35f;

    /// <summary>Whoever has just seen an enemy, or was hurt, looks to where they will show up, and nowhere else. Seconds.</summary>
    const float SecondsOfAlert = 2;

    /// <summary>
    /// Nobody could have escaped from somebody whom they had before their eyes for less than this, in seconds, or who began to fire behind their back less than
    /// so long ago.
    /// </summary>
    const float SecondsToAnswer = 0.8f, SecondsToTurnRound = 2;

    /// <summary>To each side of where one looks, without the edges of the picture.</summary>
    const float SeenDegrees = 35;

    /// <summary>
    /// Whoever is less high in the picture, in degrees, is a speck between leaves, at which nobody fires without a scope or a reason: the bot goes
    /// nearer. It is a fifteenth of the picture.
    /// </summary>
    const float SpeckDegrees = 4.2f;

    /// <summary>Whom it fights already may be so much smaller.</summary>
    const float KeptSpeck = 0.7f;

    /// <summary>What is seen of somebody behind a hedge, and of somebody whose knees are seen, too. Metres.</summary>
    const float HalfBody = 0.85f, WholeBody = 1.75f, Knees = 0.5f;

    /// <summary>The part of the bot that an enemy must be able to see before it opens fire: from a slit or from behind a chimney, the shots come from nobody.</summary>
    const float ShownPart = 0.5f;

    /// <summary>Of head, shoulders, hips and knees, where an enemy looks for them: above the ground and to the side, in metres.</summary>
    static ReadOnlySpan<float> Heights => [1.6f, 1.25f, 1.25f, 0.85f, 0.85f, Knees];

    static ReadOnlySpan<float> Sides => [0, 0.2f, -0.2f, 0.16f, -0.16f, 0];

    PlayerController? noticed;

    /// <summary>Who was noticed last, and how long ago.</summary>
    PlayerController? known;
    float sinceKnown = float.MaxValue;
    float untilReaction;
    float untilLook;
    float sinceSight = float.MaxValue;
    float sinceClue;
    int attacker;
    float sinceHurt = float.MaxValue;

    /// <summary>The enemy's hips or chest, and not only the head.</summary>
    bool seesBody;

    /// <summary>How long the bot has had the enemy in sight, and they the bot before their eyes; and since when it fires at them.</summary>
    float seesFor, lookedAtFor, firedFor;

    /// <summary>Where the last enemy fell.</summary>
    Vector3 grave;
    float sinceFall = float.MaxValue;

    /// <summary>Whom it sees and can answer.</summary>
    public PlayerController? Enemy => untilReaction <= 0 && noticed is { Health: > 0 } ? noticed : null;

    /// <summary>The part of the enemy that is in sight.</summary>
    public Vector3 Target { get; private set; }

    /// <summary>The enemy could see as much of the bot as somebody must who is shot at, or has begun the fight.</summary>
    public bool MayOpenFire { get; private set; }

    /// <summary>For so many seconds it has seen no more of the enemy than the head.</summary>
    public float PeersFor { get; private set; }

    /// <summary>The enemy fires at the bot, has seen it, or had time to turn to it: whoever falls now knows why.</summary>
    public bool HadChance => IsUnderFire || lookedAtFor > SecondsToAnswer || firedFor > SecondsToTurnRound;

    /// <summary>Long enough for an enemy who is so near that they hear it.</summary>
    public bool HadChanceToHear => IsUnderFire || seesFor > SecondsToAnswer;

    /// <summary>They shoot at the bot, or have just hurt it.</summary>
    public bool IsUnderFire { get; private set; }

    /// <summary>So many fired at the enemy already when the bot noticed them.</summary>
    public int FriendsAtEnemy { get; private set; }

    /// <summary>Where an enemy was last seen or heard, for some seconds.</summary>
    public Vector3? Clue { get; private set; }

    static Physics Physics => World.Current.Physics;

    /// <summary>Just now, and not only a look ago: who ran behind a corner was shot through it, and never learnt from where.</summary>
    public static bool Sees(PlayerController own, PlayerController other) => FindVisiblePart(own, other) != null;

    /// <summary>Somebody is before it whom it can't answer yet.</summary>
    public bool IsStartled(PlayerController own, float metres) =>
        untilReaction > 0 && noticed is { Health: > 0 } && Vector3.Distance(noticed.Transform.Position, own.Transform.Position) < metres;

    /// <summary>Where a startled bot looks: it turns before it can fire.</summary>
    public Vector3? Surprise => untilReaction > 0 && untilReaction < skill.ReactionSeconds * (1 - TurnsAfter) && noticed is { Health: > 0 } ? Target : null;

    /// <summary>Whom it has fought, as long as they fall.</summary>
    public Vector3? Fallen => sinceFall < SecondsOfFall && sinceHurt > sinceFall ? grave : null;

    /// <summary>An enemy has just gone out of sight, or hurts it from somewhere.</summary>
    public bool IsAlert => Clue != null && Math.Min(sinceKnown, sinceHurt) < SecondsOfAlert;

    /// <summary>Somebody has just hurt it: it turns as fast as it can.</summary>
    public bool IsAlarmed => sinceHurt < SecondsHidden;

    /// <summary>There was nobody.</summary>
    public void GiveUp() => Clue = null;

    /// <summary>For a new life.</summary>
    public void Forget()
    {
        noticed = known = null;
        Clue = null;
        sinceSight = sinceKnown = sinceHurt = sinceFall = float.MaxValue;
        attacker = 0;
    }

    public void Update(PlayerController own, float seconds)
    {
        untilLook -= seconds;
        untilReaction -= seconds;
        sinceSight += seconds;
        sinceClue += seconds;
        sinceKnown += seconds;
        sinceHurt += seconds;
        sinceFall += seconds;
        PeersFor = noticed != null && !seesBody ? PeersFor + seconds : 0;
        seesFor += noticed != null ? seconds : 0;
        lookedAtFor += noticed != null && LooksAt(noticed, own) ? seconds : 0;
        firedFor += firedFor > 0 || (noticed != null && Fights(own, noticed)) ? seconds : 0;
        if (sinceClue > SecondsToForget)
            Clue = null;
        if (untilLook <= 0)
        {
            untilLook = SecondsBetweenLooks;
            LookAround(own);
        }

        if (noticed is { Health: > 0 })
            Remember(noticed.Transform.Position);   // also if they are gone again before it could answer
        if (Enemy != null)
            sinceSight = 0;
    }

    /// <summary>A hit that the room has heard of: the bot turns to whoever hurt it, and hears others fight.</summary>
    /// <param name="isOnDuty">Who has a place to guard or to attack minds fights elsewhere less.</param>
    public void Hear(HitEventArgs hit, PlayerController own, bool isOnDuty)
    {
        bool isOwn = hit.Victim.IsLocal;
        if (hit.Victim.IsDead() && hit.Victim.GetBodyTeam() != own.Team)
        {
            if (hit.Victim.ActorNumber != known?.OwnerId)
                return;
            Clue = null;   // nobody looks for the dead
            if (sinceSight < SecondsHidden)
                (grave, sinceFall) = (known.Transform.Position + new Vector3(0, HalfBody, 0), 0);
            return;
        }

        if (isOwn && (sinceHurt > SecondsHidden || attacker != noticed?.OwnerId))   // of two who hurt it, it fights one
            (attacker, sinceHurt) = (hit.Shooter.ActorNumber, 0);
        if (!isOwn && (Clue != null || !random.Chance(isOnDuty ? CuriosityOnDuty : Curiosity)))
            return;
        float earshot = isOnDuty && !isOwn ? ShotsMetresOnDuty : ShotsMetres;
        int enemy = hit.Shooter.GetBodyTeam() == own.Team ? hit.Victim.ActorNumber : hit.Shooter.ActorNumber;
        if (PlayerManager.Instance.GetPlayer(enemy) is { } body && Vector3.Distance(body.Transform.Position, own.Transform.Position) < earshot
            && (isOwn || !AreFriendsThere(own, body.Transform.Position)))
            Remember(body.Transform.Position);
    }

    static bool AreFriendsThere(PlayerController own, Vector3 place)
    {
        float nearest = Math.Min(OfFriendsFight, Vector3.Distance(own.Transform.Position, place));
        int count = 0;
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
            count += friend.Team == own.Team && friend.Health > 0 && Vector3.Distance(friend.Transform.Position, place) < nearest ? 1 : 0;

        return count >= EnoughFriends;
    }

    void Remember(Vector3 place)
    {
        Clue = place;
        sinceClue = 0;
    }

    void LookAround(PlayerController own)
    {
        PlayerController? found = null, speck = null;
        float nearest = float.MaxValue;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            if (other.Team == own.Team || other.Health < 1)
                continue;
            float distance = Vector3.Distance(other.Transform.Position, own.Transform.Position);
            distance *= other == noticed ? Loyalty : distance < OwnFight ? 1 : 1 + (OfFriends * CountFriendsAt(other, own.Team));
            distance *= other.OwnerId == attacker && sinceHurt < SecondsOfAttacker ? OfAttacker : 1;
            if (distance >= nearest || !IsNoticeable(own, other) || FindVisiblePart(own, other) is not { } part)
                continue;
            if (IsSpeck(own, other) && !IsShotBy(own, other))
            {
                speck = other;
                continue;
            }

            nearest = distance;
            found = other;
            (Target, seesBody) = part;
        }

        if (found == null && speck != null)
            Remember(speck.Transform.Position);

        IsUnderFire = found != null && IsShotBy(own, found);
        if (found != null && found != noticed && (found != known || sinceKnown > SecondsHidden))
        {
            float reaction = skill.ReactionSeconds * (IsUnderFire || nearest < FaceToFace ? AlarmedShare : IsExpected(own, found) ? ExpectedShare : 1);
            if (sinceKnown < SecondsHidden)
                reaction = Math.Min(reaction, Math.Max(untilReaction, QuickestTurn));
            untilReaction = Math.Max(reaction, Fallen != null ? SecondsOfFall - sinceFall : 0);
            seesFor = lookedAtFor = firedFor = 0;
        }

        MayOpenFire = found != null && (IsUnderFire || (MayOpenFire && found == noticed) || IsShownTo(found, own));
        if (found != null && found != noticed)
            FriendsAtEnemy = CountFriendsAt(found, own.Team);
        noticed = found;
        if (found == null)
            return;
        known = found;
        sinceKnown = 0;
    }

    /// <summary>Somebody has them before their eyes, and not only at the edge of the picture.</summary>
    public static bool LooksAt(PlayerController player, PlayerController other) => SideAngle(player, other) < SeenDegrees;

    /// <summary>How many of a side have just fired at an enemy.</summary>
    static int CountFriendsAt(PlayerController enemy, Team side)
    {
        int count = 0;
        foreach (PlayerController friend in PlayerManager.Instance.RemotePlayers)
            count += friend.Team == side && Fights(friend, enemy) ? 1 : 0;
        return count;
    }

    static bool Fights(PlayerController player, PlayerController enemy) =>
        player.Health > 0 && BotSteps.HasFired(player, BotSteps.SecondsOfFight)
        && SideAngle(player, enemy) is var degrees && degrees < AimingDegrees
        && MathF.Tan(float.DegreesToRadians(degrees)) * Vector3.Distance(player.Transform.Position, enemy.Transform.Position) < AimingMetres;

    bool IsSpeck(PlayerController own, PlayerController other)
    {
        if (HasScope(own))
            return false;
        float distance = Vector3.Distance(other.Transform.Position, own.Transform.Position), least = MathF.Tan(float.DegreesToRadians(SpeckDegrees)) * distance;
        if (other == noticed)
            least *= KeptSpeck;
        return least > HalfBody && (least > WholeBody || !IsFree(own, other.Transform.Position + new Vector3(0, Knees, 0)));
    }

    /// <summary>Whether a player could see half of the bot, and not only a speck of it. Who has a scope is far away in any case.</summary>
    static bool IsShownTo(PlayerController player, PlayerController own)
    {
        Vector3 eye = player.Transform.Position + new Vector3(0, Heights[0], 0), way = BotLegs.Flat(own.Transform.Position - eye);
        float distance = way.Length();
        var side = new Vector3(way.Z, 0, -way.X) / Math.Max(distance, 0.01f);
        int seen = 0;
        for (int i = 0; i < Heights.Length; i++)
            seen += Physics.CastLine(eye, own.Transform.Position + new Vector3(0, Heights[i], 0) + (side * Sides[i]), out _, (int)Layers.BulletMask) ? 0 : 1;
        float share = seen / (float)Heights.Length;
        return share >= ShownPart && (HasScope(own) || share * WholeBody > MathF.Tan(float.DegreesToRadians(SpeckDegrees)) * distance);
    }

    /// <summary>They have just hurt the bot, or fire at it.</summary>
    bool IsShotBy(PlayerController own, PlayerController other) =>
        (other.OwnerId == attacker && sinceHurt < SecondsOfAttacker) || Fights(other, own);

    bool IsExpected(PlayerController own, PlayerController other) =>
        sinceSight < ExpectedSeconds || (own.Movement.Data.HorizontalSpeed < StandingSpeed && SideAngle(own, other) < WatchedDegrees);

    /// <summary>Between the view and another player, in degrees.</summary>
    static float SideAngle(PlayerController own, PlayerController other)
    {
        Vector3 way = other.Transform.Position - own.Transform.Position;
        return MathF.Abs(Rotations.WrapDegrees(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)) - own.Aim.Data.BodyAngles.Y));
    }

    /// <summary>Nobody shoots at players who can't be hurt yet.</summary>
    bool IsNoticeable(PlayerController own, PlayerController other)
    {
        if (other.OwnerPlayer?.IsUntouchable(RelayNetwork.Client.ServerTime) == true)
            return false;
        float earshot = other.Movement.Data.HorizontalSpeed > RunningSpeed ? RunningMetres : StepsMetres;
        return SideAngle(own, other) < ViewDegrees || other == noticed || IsShotBy(own, other)
            || Vector3.Distance(other.Transform.Position, own.Transform.Position) < earshot;
    }

    /// <summary>
    /// The hips, or else the chest, or the head. A burst that begins at the chest climbs to the head: half of all who died lost most of their health to
    /// one bullet there, and learnt nothing from it.
    /// </summary>
    static (Vector3 Part, bool IsBody)? FindVisiblePart(PlayerController own, PlayerController other)
    {
        const float standingChest = 1.25f, crouchingChest = 0.8f, fromChestToHead = 0.35f, fromHipsToChest = 0.4f;
        Vector3 chest = other.Transform.Position + new Vector3(0, float.Lerp(crouchingChest, standingChest, other.Movement.Data.Stance), 0);
        Vector3 hips = chest - new Vector3(0, fromHipsToChest, 0);
        if (IsFree(own, hips))
            return (hips, true);
        if (IsFree(own, chest))
            return (chest, true);
        Vector3 head = chest + new Vector3(0, fromChestToHead, 0);
        return IsFree(own, head) ? (head, false) : null;
    }

    static bool HasScope(PlayerController player) => player.Weaponry.CurrentWeapon is GunController { Parameters.SightType: SightType.SniperScope };

    static bool IsFree(PlayerController own, Vector3 point) => !Physics.CastLine(own.Aim.ShotOrigin, point, out _, (int)Layers.BulletMask);
}
