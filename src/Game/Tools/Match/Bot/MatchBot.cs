using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Match.Spawning;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Plays a match in place of a person, and knows only what its own client knows. It goes about the level, fights whom it sees, follows whom
/// it lost, runs from a fight that it would lose, and does what the mode asks for: see <see cref="BotTask"/>.
/// </summary>
public sealed class MatchBot : Component, IInputSimulator, HitListener
{
    /// <summary>Nearer enemies are fought on the move.</summary>
    const float CloseMetres = 5;
    const float FleeHealth = 35;
    const float FleeChance = 0.5f;
    const float LongestFlight = 5;

    /// <summary>A hiding place is no farther than this, and no nearer.</summary>
    const float NearestCover = 4;
    const float FarthestCover = 18;

    /// <summary>Nobody waits where the others come back to life.</summary>
    const float MetresFromStart = 9;
    const float EyeHeight = 1.6f;
    const float LookMetres = 15;

    readonly WorldRandom random;
    readonly BotSkill skill;
    readonly BotEyes eyes;
    readonly BotHands hands;
    BotLegs legs = null!;
    LevelWays ways = null!;
    BotTask task = null!;
    bool knowsLevel;
    Task<LevelWays> exploring = null!;

    /// <summary>The life that it leads, by its object's id.</summary>
    int life;
    bool hasBought;
    bool mayFlee;
    float fleeingFor;
    float calmFor;
    float untilStrafe;
    float strafe;
    bool crouches;
    float untilGlance;
    Vector3 glance;

    /// <param name="random">Its own, so that its whims don't change what the client does.</param>
    public MatchBot(WorldRandom random)
    {
        this.random = random;
        skill = BotSkills.Draw(random);
        eyes = new BotEyes(skill, random);
        hands = new BotHands(skill, random);
    }

    /// <summary>Whom it sees and fights.</summary>
    public PlayerController? Enemy => eyes.Enemy;

    /// <summary>Begins to learn the level. Until it knows it, it stands still.</summary>
    public override void OnCreated() => exploring = LevelWays.Of(GameController.Instance!.Level.Name, World.Background);

    public override void OnDestroyed()
    {
        if (HitManager.IsCreated)
            HitManager.Instance.RemoveListener(this);
    }

    public PlayerInput ReadSimulatedInput()
    {
        if (PlayerManager.Instance.LocalPlayer is not { } own || GameController.Instance is not { } game || !exploring.IsCompleted)
            return new PlayerInput();
        if (own.NetView.ViewId != life)
            BeginLife(own, game);
        float seconds = World.Clock.FrameTime;
        eyes.Update(own, seconds);
        fleeingFor -= seconds;
        if (!hasBought && game.BuyingAllowed)
        {
            hasBought = true;
            task.Buy(game, random);
        }

        var input = new PlayerInput();
        Vector3 heading = eyes.Enemy is { } enemy && fleeingFor <= 0 ? Fight(own, enemy, seconds, ref input) : GoAbout(own, seconds, ref input);
        Vector3 local = Vector3.Transform(heading, Rotations.FromAngles(0, -own.Aim.Data.BodyAngles.Y));
        input.MoveX = local.X;
        input.MoveY = local.Z;
        HandleWeapons(own, ref input);
        task.Act(own, eyes.Enemy, ref input);
        return input;
    }

    public void OnHitEvent(HitEventArgs hit)
    {
        if (PlayerManager.Instance.LocalPlayer is { } own)
            eyes.Hear(hit, own);
    }

    public void OnSuicideEvent(RelayPlayer player)
    {
    }

    void BeginLife(PlayerController own, GameController game)
    {
        if (!knowsLevel)
        {
            knowsLevel = true;
            ways = exploring.GetAwaiter().GetResult();
            legs = new BotLegs(ways, random);
            task = BotTask.Of(game, random);
            HitManager.Instance.AddListener(this);
        }

        life = own.NetView.ViewId;
        hasBought = false;
        mayFlee = random.Chance(FleeChance);
        fleeingFor = 0;
        eyes.Forget();
        legs.Stop();
    }

    /// <summary>Stands still to fire at somebody far away, and steps aside between bursts.</summary>
    /// <returns>Where to go.</returns>
    Vector3 Fight(PlayerController own, PlayerController enemy, float seconds, ref PlayerInput input)
    {
        calmFor = 0;
        hands.Fight(own, enemy, eyes.Target, seconds, ref input);
        if (mayFlee && own.Health < FleeHealth && TryFlee(own, enemy))
            return default;
        Vector3 way = BotLegs.Flat(enemy.Transform.Position - own.Transform.Position);
        float distance = way.Length();
        if (own.Weaponry.CurrentWeapon?.Id.IsKnife() == true)
            return distance < 1 ? default : RunAt(own.Transform.Position, enemy.Transform.Position, seconds);

        untilStrafe -= seconds;
        if (untilStrafe <= 0)
        {
            untilStrafe = random.Range(0.3f, 0.9f);
            strafe = random.Range(-1, 2);
            crouches = random.Chance(0.15f);
        }

        input.Crouch = crouches && distance > CloseMetres;
        if (distance < 0.1f || (hands.IsFiring && distance > CloseMetres))
            return default;
        Vector3 side = new Vector3(way.Z, 0, -way.X) / distance * strafe;
        if (side != default && !legs.HasRoom(own.Transform.Position, side))
            strafe = -strafe;
        return side;
    }

    Vector3 RunAt(Vector3 position, Vector3 enemy, float seconds)
    {
        if (ways.Map.Find(position) is >= 0 and var from && ways.Map.Find(enemy) is >= 0 and var to && from != to && ways.IsStraight(from, to))
            return Vector3.Normalize(BotLegs.Flat(enemy - position));
        legs.GoTo(ways.SpotAt(enemy));
        return legs.Walk(position, seconds);
    }

    /// <summary>On the way to somewhere, or waiting where it must be.</summary>
    Vector3 GoAbout(PlayerController own, float seconds, ref PlayerInput input)
    {
        calmFor += seconds;
        if (fleeingFor <= 0)
            ChooseGoal(own);
        Vector3 heading = KeepApart(own, legs.Walk(own.Transform.Position, seconds));
        input.Jump = legs.WantsJump;
        if (legs.HasArrived && eyes.Enemy != null)
            fleeingFor = 0;   // found out: it has to fight
        hands.LookAt(own, heading == default ? LookAbout(own, seconds) : LookAhead(own, heading), seconds, ref input);
        return heading;
    }

    /// <summary>Players who walk the same way don't walk inside each other: they could, and would see nothing but a neck.</summary>
    Vector3 KeepApart(PlayerController own, Vector3 heading)
    {
        const float armsLength = 1.6f;
        if (heading == default)
            return heading;
        Vector3 way = heading;
        foreach (PlayerController other in PlayerManager.Instance.RemotePlayers)
        {
            Vector3 away = BotLegs.Flat(own.Transform.Position - other.Transform.Position);
            float distance = away.Length();
            if (other.Team == own.Team && distance is > 0.01f and < armsLength)
                way += away / distance * (1 - (distance / armsLength)) * 1.5f;
        }

        // Who is right in front of the others goes on; who is behind waits a little.
        return way != heading && legs.HasRoom(own.Transform.Position, Vector3.Normalize(way)) ? way / Math.Max(way.Length(), 1) : heading;
    }

    void ChooseGoal(PlayerController own)
    {
        if (task.FindPlace(own) is { } post)
        {
            legs.GoTo(ways.Map.Nearest(post));
        }
        else if (eyes.Clue is { } clue)
        {
            legs.GoTo(ways.SpotAt(clue));
            if (legs.HasArrived)
                eyes.GiveUp();
        }
        else if (legs.HasArrived)
        {
            legs.GoTo(ChooseSpot(own));
        }
    }

    /// <summary>To where an enemy is expected, if that lies before it, or else along the way.</summary>
    Vector3 LookAhead(PlayerController own, Vector3 heading)
    {
        const float nearestExpected = 3;
        Vector3 point = legs.Ahead + (heading * nearestExpected);
        if (fleeingFor <= 0 && eyes.Clue is { } clue)
        {
            Vector3 way = BotLegs.Flat(clue - own.Transform.Position);
            if (way.Length() > nearestExpected && Vector3.Dot(way, heading) > way.Length() / 2)
                point = clue;
        }

        return point + new Vector3(0, EyeHeight, 0);
    }

    /// <summary>Anywhere but at the other side's start.</summary>
    int ChooseSpot(PlayerController own)
    {
        int spot = ways.Spots[random.Range(0, ways.Spots.Count)];
        foreach (SpawnZone zone in World.FindComponents<SpawnZone>())
        {
            if (zone.Team != own.Team && Vector3.Distance(zone.Transform.Position, ways.Map.Places[spot]) < MetresFromStart)
                return ways.SpotAt(own.Transform.Position);
        }

        return spot;
    }

    /// <summary>Runs to the nearest place that the enemy doesn't see, if there is one.</summary>
    bool TryFlee(PlayerController own, PlayerController enemy)
    {
        mayFlee = false;
        Vector3 position = own.Transform.Position;
        Vector3 enemyEyes = enemy.Transform.Position + new Vector3(0, EyeHeight, 0);
        int cover = -1;
        float nearest = FarthestCover;
        foreach (int spot in ways.Spots)
        {
            Vector3 place = ways.Map.Places[spot];
            float distance = Vector3.Distance(place, position);
            bool isTowardsEnemy = Vector3.Distance(place, enemy.Transform.Position) < distance;
            if (distance < NearestCover || distance >= nearest || isTowardsEnemy)
                continue;
            if (!World.Physics.CastLine(enemyEyes, place + new Vector3(0, EyeHeight, 0), out _, (int)Layers.BulletMask))
                continue;
            nearest = distance;
            cover = spot;
        }

        if (cover < 0)
            return false;
        fleeingFor = LongestFlight;
        legs.GoTo(cover);
        return true;
    }

    /// <summary>Who waits looks to where an enemy was, or where there is something to see: never at a wall.</summary>
    Vector3 LookAbout(PlayerController own, float seconds)
    {
        if (eyes.Clue is { } clue && Vector3.Distance(clue, own.Transform.Position) > 1)
            return clue + new Vector3(0, EyeHeight, 0);
        untilGlance -= seconds;
        if (untilGlance > 0)
            return glance;
        untilGlance = random.Range(1f, 3f);
        Vector3 from = own.Aim.ShotOrigin;
        float farthest = -1;
        for (int i = 0; i < 4; i++)
        {
            Vector3 direction = Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(0, random.Range(0f, 360f)));
            float free = World.Physics.CastRay(from, direction, LookMetres, out RayHit hit, (int)Layers.BulletMask) ? hit.Distance : LookMetres;
            if (free <= farthest)
                continue;
            farthest = free;
            glance = from + (direction * LookMetres);
        }

        return glance;
    }

    /// <summary>Takes the pistol when the rifle is empty and somebody near, and reloads when the fight is over.</summary>
    void HandleWeapons(PlayerController own, ref PlayerInput input)
    {
        WeaponryController weaponry = own.Weaponry;
        if (weaponry.CurrentWeapon is not { } weapon)
            return;
        if (eyes.Enemy != null)
        {
            if (weapon is GunController { MagazineAmmo: 0 } && weapon.SlotIndex == WeaponIds.PrimarySlot && !weaponry.IsSlotFree(WeaponIds.PistolSlot))
                input.SelectSlot = WeaponIds.PistolSlot;
            return;
        }

        const float secondsToCalmDown = 1.5f;
        if (calmFor < secondsToCalmDown)
            return;
        if (weapon is GunController gun && gun.MagazineAmmo < gun.Parameters.Ammunition.MagazineCapacity * 0.6f)
            input.Reload = gun.CurrentState == GunState.Ready;
        else if (weapon.SlotIndex > WeaponIds.PrimarySlot && weapon.SlotIndex < WeaponIds.BombSlot)
            input.SelectSlot = !weaponry.IsSlotFree(WeaponIds.PrimarySlot) ? WeaponIds.PrimarySlot : !weaponry.IsSlotFree(WeaponIds.PistolSlot) ? WeaponIds.PistolSlot : PlayerInput.NoSlot;
    }
}
