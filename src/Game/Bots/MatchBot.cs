using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// Plays a match in place of a person, and knows only what its own client knows. It goes about the level, fights whom it sees, follows whom
/// it lost, runs from a fight that it would lose, and does what the mode asks for: see <see cref="BotTask"/>.
/// </summary>
public sealed partial class MatchBot : Component, IInputSimulator, HitListener
{
    /// <summary>Who meets an enemy so near stops and shoots: nobody runs past anybody.</summary>
    const float CloseMetres = 4;

    /// <summary>Nobody fights nose to nose: from nearer enemies one steps back while one fires.</summary>
    const float RoomToFight = 6;

    /// <summary>Out of the face of an enemy who is nearer one goes before all else. Metres.</summary>
    const float FaceToFace = 2;

    /// <summary>Nobody gets away from a nearer enemy. Whoever is hurt goes to cover with the gun on them.</summary>
    const float NearestToFlee = 6;
    const float FleeHealth = 50;
    const float FleeChance = 0.6f;

    /// <summary>Of the five that a side needs.</summary>
    const int MiddleLane = 2;

    /// <summary>Whoever has seen no more than an enemy's head for so many seconds goes where they see more.</summary>
    const float LongestPeering = 1;

    /// <summary>
    /// Whoever has no more health than this falls to the next bullet, more or less. Until they have had a chance, bots fire beside them, or not at all from
    /// nearer than so many metres: a gun that fired past somebody there would seem blind.
    /// </summary>
    const float Wounded = 45, NearestWarning = 4.5f;

    /// <summary>Up to here one fires on the move, in metres, and so much slower as long as nobody shoots back: who stands is a target.</summary>
    const float SidestepMetres = 14, SlowStep = 0.45f;

    /// <summary>Five who begin to run in the same frame look like one machine. Seconds.</summary>
    const float LongestToStepOff = 0.6f;

    /// <summary>Behind a corner one catches one's breath, and comes back.</summary>
    const float SecondsInCover = 0.7f;

    readonly WorldRandom random;
    readonly BotSkill skill;
    readonly BotEyes eyes;
    readonly BotHands hands;
    readonly BotPace pace;
    BotLegs legs = null!;
    BotSteps steps = null!;
    BotStands stands = null!;
    LevelWays ways = null!;
    BotTask task = null!;
    bool knowsLevel;
    Task<LevelWays> exploring = null!;

    /// <summary>The life that it leads, by its object's id.</summary>
    int life;
    PlayerHitController? ownHits;
    bool hasBought;

    /// <summary>Until it takes the first step of a life, in seconds.</summary>
    float untilFirstStep;
    bool mayFlee;
    float fleeingFor;
    float calmFor;
    float untilStrafe;
    float strafe;
    bool crouches;

    /// <param name="random">Its own, so that its whims don't change what the client does.</param>
    /// <param name="strength">From 0, as the weakest bots play, to 1, as the best do. Any if it isn't given.</param>
    public MatchBot(WorldRandom random, float? strength = null)
    {
        this.random = random;
        skill = BotSkills.Of(strength ?? random.Value);
        eyes = new BotEyes(skill, random);
        hands = new BotHands(skill, random);
        pace = new BotPace(random.Value);
    }

    /// <summary>How it gets the gun that it has chosen. At once, if nothing else is said.</summary>
    public Action<WeaponParameters>? Buying { get; init; }

    /// <summary>Whom it sees and fights.</summary>
    public PlayerController? Enemy => eyes.Enemy;

    /// <summary>Begins to learn the level. Until it knows it, it stands still.</summary>
    public override void OnCreated() => exploring = LevelWays.Of(GameController.Instance!.Level.Name, World.Background);

    public override void OnDestroyed()
    {
        if (HitManager.IsCreated)
            HitManager.Instance.RemoveListener(this);
        FollowHitsOf(null);
    }

    public PlayerInput ReadSimulatedInput()
    {
        if (PlayerManager.Instance.LocalPlayer is not { } own || GameController.Instance is not { } game || !exploring.IsCompleted)
            return new PlayerInput();
        if (own.NetView.ViewId != life)
            BeginLife(own, game);
        float seconds = World.Clock.FrameTime;
        eyes.Update(own, seconds);
        fleeingFor = task.MustFight ? 0 : fleeingFor - seconds;
        FollowReload(own, seconds);
        steps.LookAround(own, seconds);
        hands.KeepsScopeDown = steps.IsScopeFull;
        if (!hasBought && game.BuyingAllowed)
        {
            hasBought = true;
            if (task.ChooseGun(game, random) is { } gun)
                (Buying ?? game.Buy)(gun);
        }

        var input = new PlayerInput();
        PlayerController? enemy = eyes.Enemy;
        Vector3 heading = enemy != null ? Fight(own, enemy, seconds, ref input) : GoAbout(own, seconds, ref input);
        heading = steps.Find(own, heading, enemy != null ? eyes.Target : null, hands.IsFiring);
        input.Fire &= !steps.IsBlocked;
        Vector3 local = Vector3.Transform(heading, Rotations.FromAngles(0, -own.Aim.Data.BodyAngles.Y));
        input.MoveX = local.X;
        input.MoveY = local.Z;
        HandleWeapons(own, ref input);
        task.Act(own, eyes.Enemy, ref input);
        return input;
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (hit.Victim.IsDead())
            pace.Forget(hit.Victim.ActorNumber);
        else if (!hit.Shooter.IsLocal)
            pace.Note(hit.Victim.ActorNumber, hit.Damage, World.Clock.Time);
        if (PlayerManager.Instance.LocalPlayer is { } own)
            eyes.Hear(hit, own, isOnDuty);
    }

    public void OnSuicideEvent(RelayPlayer player)
    {
    }

    /// <summary>An own hit doesn't wait for the room.</summary>
    void OnHitSent(PlayerController victim, HitData hit)
    {
        if (victim.OwnerPlayer is { } player)
            pace.Note(player.ActorNumber, ArmorRule.Apply(hit.Hits, player.GetArmor(), player.HasHelmet()).Damage, World.Clock.Time);
    }

    /// <param name="body">The own one of this life. Others use the last one after it.</param>
    void FollowHitsOf(PlayerHitController? body)
    {
        if (ownHits != null)
            ownHits.PlayerHit -= OnHitSent;
        ownHits = body;
        if (ownHits != null)
            ownHits.PlayerHit += OnHitSent;
    }

    void BeginLife(PlayerController own, GameController game)
    {
        FollowHitsOf(own.HitController);
        if (!knowsLevel)
        {
            knowsLevel = true;
            ways = exploring.GetAwaiter().GetResult();
            legs = new BotLegs(ways, random);
            steps = new BotSteps(legs.HasRoom);
            stands = new BotStands(ways.FindStraight);
            task = BotTask.Of(game, ways, random);
            HitManager.Instance.AddListener(this);
        }

        life = own.NetView.ViewId;
        legs.Lane = RelayNetwork.Client.Room!.Players.PlayersOfTeam(own.Team).Count(player => player.ActorNumber < own.OwnerId) - MiddleLane;
        hasBought = false;
        untilFirstStep = random.Range(0, LongestToStepOff);
        open = expected = null;
        untilGlance = untilExpected = untilWallTest = 0;
        mayFlee = random.Chance(FleeChance);
        fleeingFor = 0;
        secondsToReady = 0;
        eyes.Forget();
        legs.Stop();
    }

    static bool MayFallToOneShot(PlayerController own, PlayerController enemy) =>
        enemy.Health <= Wounded || own.Weaponry.CurrentWeapon is GunController { Parameters.SightType: SightType.SniperScope };

    /// <summary>
    /// Fights on the move: steps aside between bursts, and all the time when it is shot at. Who can't be seen steps out first, and who is hurt
    /// goes to cover.
    /// </summary>
    /// <returns>Where to go.</returns>
    Vector3 Fight(PlayerController own, PlayerController enemy, float seconds, ref PlayerInput input)
    {
        calmFor = 0;
        Vector3 position = own.Transform.Position, way = BotLegs.Flat(enemy.Transform.Position - position);
        float distance = Math.Max(way.Length(), 0.1f);
        bool mayFall = MayFallToOneShot(own, enemy), holdsFire = !eyes.MayOpenFire || (eyes.PeersFor > LongestPeering && !eyes.IsUnderFire) || (hands.IsFiring && !BotEyes.Sees(own, enemy))
            || (distance < NearestWarning && mayFall && !eyes.HadChanceToHear);
        hands.OnlyWarns = distance >= NearestWarning && mayFall && !eyes.HadChance;
        hands.Fight(own, enemy, eyes.Target, eyes.FriendsAtEnemy, holdsFire, !pace.MayHit(enemy.OwnerId, hands.IsFiring && !hands.IsSparing, World.Clock.Time), seconds, ref input);
        way /= distance;
        if (fleeingFor > 0 || (mayFlee && distance > NearestToFlee && !task.MustFight && own.Health < FleeHealth && TryFlee(own, enemy)))
        {
            if (!legs.HasArrived)
                return legs.Walk(position, seconds);
            fleeingFor = 0;   // found out
        }

        if (task.FindShelter(own) is { } shelter)
        {
            legs.GoTo(ways.Map.Nearest(shelter));
            if (!legs.HasArrived)
                return legs.Walk(position, seconds);
        }

        if (own.Weaponry.CurrentWeapon?.Id.IsKnife() == true)
            return distance < 1 ? default : RunAt(position, enemy.Transform.Position, seconds);
        if (distance < FaceToFace || (secondsToReady > 0 && distance < RetreatMetres))
            return StepBack(position, way);
        if (stands.Find(own, enemy, steps.Friends) is { } stand)
            return Vector3.Normalize(BotLegs.Flat(stand - position));
        if (!eyes.MayOpenFire || eyes.PeersFor > LongestPeering)
            return RunAt(position, enemy.Transform.Position, seconds);

        untilStrafe -= seconds;
        if (untilStrafe <= 0)
        {
            untilStrafe = random.Range(0.35f, 0.9f);
            strafe = random.Chance(0.5f) ? 1 : -1;
            crouches = random.Chance(0.15f);
        }

        input.Crouch = crouches && distance > RoomToFight;
        if (distance < RoomToFight)
            return StepBack(position, way);
        if (hands.IsFiring && !eyes.IsUnderFire && distance > SidestepMetres)
            return default;
        Vector3 side = new Vector3(way.Z, 0, -way.X) * strafe;
        if (side != default && !legs.HasRoom(position, side))
            strafe = -strafe;
        return hands.IsFiring && !eyes.IsUnderFire ? side * SlowStep : side;
    }
}
