using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>Turns a bot's view, with the errors of a hand, and pulls the trigger in bursts.</summary>
sealed class BotHands(BotSkill skill, WorldRandom random)
{
    /// <summary>
    /// Whoever follows somebody wanders across them, in a loop of so many seconds, more or less: bullets pass on both sides, and hits come in between. A gun
    /// that stood beside a man and emptied itself into the wall looked broken.
    /// </summary>
    const float LoopSeconds = 1.1f, MoreOrLessOfLoop = 0.25f;

    /// <summary>The loop is as high as this part of its width, since one death in three was a head that nobody had aimed at. It goes up and down so much faster.</summary>
    const float Height = 0.3f, RhythmOfHeight = 2;

    /// <summary>How soon the loop grows wide or narrow, in seconds.</summary>
    const float SecondsToWiden = 0.12f;

    /// <summary>
    /// The trigger is pulled when the gun points so near to an enemy's middle, in metres: with a gun that fires single shots at the body, with others
    /// from a shoulder's width beside it on. Whoever fired 12° past somebody five metres away seemed blind.
    /// </summary>
    const float BodyMetres = 0.3f, ShoulderMetres = 0.6f;

    /// <summary>
    /// So far beside the middle of an unhurt enemy a shotgun is aimed, and so exactly, in metres: half of the pellets hit. All of them took a whole
    /// life at one blow.
    /// </summary>
    const float EdgeOfBody = 0.36f, AtEdge = 0.13f;
    const int Unhurt = 75;

    /// <summary>
    /// The first shot of a scoped rifle at somebody unhurt passes so far beside their middle, more or less, in metres. The second one would be deadly
    /// without it, and nobody learnt that they were in a fight.
    /// </summary>
    const float PastBody = 0.5f, MoreOrLess = 0.25f;

    /// <summary>
    /// The part of a movement that the hand foresees, and the seconds in which it judges it. Without it, the gun hung metres behind whoever ran past;
    /// with all of it, nobody gained anything by moving.
    /// </summary>
    const float Foresight = 0.8f, SecondsToJudge = 0.12f;

    /// <summary>A burst that only warns is aimed so far beside the middle of an enemy, and rests when it comes nearer than this. Metres.</summary>
    const float WarnsBeside = 0.95f, NearMiss = 0.65f;

    /// <summary>Nearer enemies are sprayed, farther ones get two or three rounds at a time.</summary>
    const float MiddleMetres = 12;

    /// <summary>Here one turns faster, and misses by less.</summary>
    const float FaceToFaceMetres = 5;

    /// <summary>
    /// Around whoever has just been hit enough the loop is wider, in metres to each side, and the gun rests while it passes over them, so near to their
    /// middle: the fight goes on to be seen and heard, and they live to answer. From nearer than this it rests altogether, since it would seem blind.
    /// </summary>
    const float WideLoop = 0.85f, OverThem = 0.38f, SparesFrom = 4.5f;

    /// <summary>
    /// The first bullets pass so far beside an enemy's middle, in metres: they tell of the fight before it is lost. It is never more than this near by,
    /// and a part of the distance beyond: whoever aimed two metres past somebody before them seemed not to see them.
    /// </summary>
    const float LeastMiss = 0.42f, MostMissNear = 0.55f, MostMissFarther = 0.02f;

    /// <summary>
    /// From here on a hand needs its whole time to settle, and before a nearer enemy less, but never less than this part of it. It settles only once
    /// the gun has come up: the shots that pass by are the beginning of the fight, and both have seen it.
    /// </summary>
    const float SettlesFrom = 15, QuickestToSettle = 0.6f, ComesWithin = 0.25f;

    /// <summary>How much longer it takes if the enemy looks elsewhere: streaks that pass them tell them from where.</summary>
    const float LongerFromAside = 1.5f;

    /// <summary>Nobody holds so still that no bullet passes beside somebody right before them, and nobody aims at the wall beside somebody far away. Metres to each side.</summary>
    const float LeastLoop = 0.36f, MostLoop = 0.55f;

    /// <summary>How much faster one turns to an enemy who is so near, or to where one was hurt from.</summary>
    const float HasteFaceToFace = 1.7f;

    /// <summary>
    /// For each friend who fires at the enemy already, as a part of the usual: who joins a fight takes longer to find them. Two who were as quick as
    /// one brought a player down in a quarter of a second.
    /// </summary>
    const float LongerWithFriends = 0.5f;

    /// <summary>As parts of what they are at a middle distance.</summary>
    const float LongestBurst = 1.3f, ShortestBurst = 0.5f, ShortestPause = 0.5f;

    /// <summary>From here on a sight is worth the time, and a scope.</summary>
    const float SightMetres = 14, ScopeMetres = 9;
    const float SecondsBetweenSights = 0.8f;
    const float StabMetres = 1.7f;

    PlayerController? enemy;
    Vector3 followed;
    Vector3 lead;
    Vector2 firstError;
    float settlingSeconds;
    bool hasComeUp;
    float fightsFor;
    Vector2 unrest;
    float loop;
    float loopSeconds = LoopSeconds;
    float width;
    float burst;
    float pause;
    float untilSight;

    /// <summary>A burst is on its way: whoever stands still now hits better.</summary>
    public bool IsFiring => burst > 0;

    /// <summary>It fires past an enemy who has just been hit enough.</summary>
    public bool IsSparing { get; private set; }

    /// <summary>The enemy would fall to the next bullet without having seen who fires: so it passes beside them.</summary>
    public bool OnlyWarns { get; set; }

    /// <summary>Friends would fill the scope.</summary>
    public bool KeepsScopeDown { get; set; }

    /// <param name="isHasty">Somebody has just hurt it.</param>
    /// <param name="throughScope">Of a gun that has one.</param>
    public void LookAt(PlayerController own, Vector3 point, bool isHasty, bool throughScope, float seconds, ref PlayerInput input)
    {
        enemy = null;
        burst = pause = 0;
        Turn(own, point - own.Aim.ShotOrigin, default, seconds * (isHasty ? HasteFaceToFace : 1), ref input);
        UseSight(own, throughScope, seconds, ref input);
    }

    /// <param name="target">The part of the enemy that is in sight.</param>
    /// <param name="friends">So many fired at the enemy first.</param>
    /// <param name="holdsFire">The enemy couldn't see who fires.</param>
    /// <param name="wasHitEnough">For now: see <see cref="BotPace"/>.</param>
    public void Fight(PlayerController own, PlayerController other, Vector3 target, int friends, bool holdsFire, bool wasHitEnough, float seconds, ref PlayerInput input)
    {
        if (other != enemy)
        {
            enemy = other;
            burst = pause = 0;   // what was left of the pause after the last one was a second in which nobody fired
            followed = target;
            lead = default;
            float metres = Vector3.Distance(target, own.Aim.ShotOrigin);
            firstError = MissAtFirst(metres);
            settlingSeconds = skill.SettlingSeconds * Math.Clamp(metres / SettlesFrom, QuickestToSettle, 1) * (metres < FaceToFaceMetres ? 1 : 1 + (LongerWithFriends * friends))
                * (BotEyes.LooksAt(other, own) ? 1 : LongerFromAside);
            hasComeUp = false;
            fightsFor = loop = width = 0;
        }

        followed = Vector3.Lerp(followed, target, 1 - MathF.Exp(-seconds / Math.Max(skill.TrackingDelay, 0.01f)));
        fightsFor += seconds;
        float distance = Vector3.Distance(followed, own.Aim.ShotOrigin);
        hasComeUp |= MetresBeside(own, target) < (MathF.Tan(float.DegreesToRadians(firstError.Length())) * distance) + ComesWithin;
        if (hasComeUp)
            firstError *= MathF.Exp(-seconds / settlingSeconds);
        bool isFaceToFace = distance < FaceToFaceMetres;
        float haste = isFaceToFace ? HasteFaceToFace : 1;
        Vector3 theirs = BotLegs.Flat(other.Movement.Data.Velocity), late = (theirs * skill.TrackingDelay) + ((theirs - BotLegs.Flat(own.Movement.Data.Velocity)) / (skill.TurnRate * haste));
        lead = Vector3.Lerp(lead, late * Foresight, 1 - MathF.Exp(-seconds / SecondsToJudge));
        var gun = own.Weaponry.CurrentWeapon as GunController;
        bool isShotgun = gun?.Id.GunTypeOf() == GunType.Shotgun, hasScope = gun?.Parameters.SightType == SightType.SniperScope;
        bool warns = hasScope && !BotSteps.HasFired(own, fightsFor);
        IsSparing = wasHitEnough && !OnlyWarns && distance > SparesFrom && !isShotgun && !hasScope;
        float aside = OnlyWarns ? WarnsBeside : other.Health <= Unhurt ? 0 : isShotgun ? EdgeOfBody : warns ? PastBody : 0;
        Vector3 ahead = BotLegs.Flat(followed - own.Aim.ShotOrigin);
        Vector3 edge = new Vector3(ahead.Z, 0, -ahead.X) / Math.Max(ahead.Length(), 0.01f) * MathF.CopySign(aside, firstError.Y);
        Vector3 way = followed + lead + edge - own.Aim.ShotOrigin;
        Wander(distance, seconds);
        float climb = gun?.GetCrosshairSpread().RecoilAngle * skill.RecoilControl ?? 0;
        Turn(own, way, firstError + unrest - new Vector2(climb, 0), seconds * haste, ref input);
        UseSight(own, distance > (hasScope ? ScopeMetres : SightMetres), seconds, ref input);
        bool isOnTarget = MetresBeside(own, target + edge) < (aside == 0 ? (isShotgun || hasScope ? BodyMetres : IsSparing ? WideLoop + OverThem : ShoulderMetres) : isShotgun && !OnlyWarns ? AtEdge : MoreOrLess);
        bool rests = holdsFire || (OnlyWarns ? MetresBeside(own, target) < NearMiss : wasHitEnough && !(IsSparing && MetresBeside(own, target) > OverThem));
        input.Fire = own.Weaponry.CurrentWeapon?.Id.IsKnife() == true ? distance < StabMetres : PullTrigger(isOnTarget, rests, distance, seconds);
    }

    /// <returns>Degrees up and to the right.</returns>
    internal Vector2 MissAtFirst(float distance)
    {
        float most = MostMissNear + (MostMissFarther * Math.Max(0, distance - FaceToFaceMetres));
        float aside = Math.Clamp(random.Range(0.5f, 1) * skill.FirstErrorDegrees, DegreesOf(LeastMiss, distance), DegreesOf(most, distance));
        return new Vector2(random.Range(-Height, Height) * aside, random.Chance(0.5f) ? aside : -aside);
    }

    /// <summary>How far the gun points past a place.</summary>
    static float MetresBeside(PlayerController own, Vector3 target)
    {
        Vector3 way = target - own.Aim.ShotOrigin, view = own.Aim.AimPivot.Forward;
        float ahead = Vector3.Dot(way, view);
        return ahead > 0 ? (way - (view * ahead)).Length() : float.MaxValue;
    }

    static float DegreesOf(float metres, float distance) => float.RadiansToDegrees(MathF.Atan(metres / distance));

    void Wander(float distance, float seconds)
    {
        loop += seconds / loopSeconds;
        if (loop > 1)
        {
            loop -= 1;
            loopSeconds = LoopSeconds * random.Range(1 - MoreOrLessOfLoop, 1 + MoreOrLessOfLoop);
        }

        float wanted = IsSparing ? WideLoop : Math.Clamp(MathF.Tan(float.DegreesToRadians(skill.SteadyErrorDegrees)) * distance, LeastLoop, MostLoop);
        width = float.Lerp(width, wanted, 1 - MathF.Exp(-seconds / SecondsToWiden));
        unrest = new Vector2(MathF.Sin(loop * MathF.Tau * RhythmOfHeight) * Height, MathF.Sin(loop * MathF.Tau) * MathF.CopySign(1, -firstError.Y)) * DegreesOf(width, distance);
    }

    /// <summary>Turns as a hand does: quickly at first, then slower.</summary>
    /// <param name="error">Degrees up and to the right.</param>
    void Turn(PlayerController own, Vector3 direction, Vector2 error, float seconds, ref PlayerInput input)
    {
        if (direction == default)
            return;
        float yaw = float.RadiansToDegrees(MathF.Atan2(direction.X, direction.Z)) + error.Y;
        float rise = float.RadiansToDegrees(MathF.Atan2(direction.Y, BotLegs.Flat(direction).Length())) + error.X;
        var off = new Vector2(rise + own.Aim.Data.AimAngles.X, Rotations.WrapDegrees(yaw - own.Aim.Data.BodyAngles.Y));
        Vector2 turn = off * (1 - MathF.Exp(-skill.TurnRate * seconds));
        float most = skill.MostDegreesPerSecond * seconds;
        input.LookDelta = turn.Length() > most ? Vector2.Normalize(turn) * most : turn;
    }

    /// <param name="rests">The burst goes on afterwards, and only then comes its pause.</param>
    bool PullTrigger(bool isOnTarget, bool rests, float distance, float seconds)
    {
        if (!rests || burst <= 0)
        {
            burst -= seconds;
            pause -= seconds;
        }

        if (burst <= 0 && pause <= 0 && isOnTarget)
        {
            burst = skill.BurstSeconds * Math.Clamp(MiddleMetres / distance, ShortestBurst, LongestBurst) * random.Range(0.7f, 1.3f);
            pause = burst + (skill.PauseSeconds * Math.Clamp(distance / MiddleMetres, ShortestPause, 1) * random.Range(0.7f, 1.3f));
        }

        return burst > 0 && !rests;
    }

    /// <summary>Looks through the gun's sight, or away from it.</summary>
    void UseSight(PlayerController own, bool wanted, float seconds, ref PlayerInput input)
    {
        untilSight -= seconds;
        if (untilSight > 0 || own.Weaponry.CurrentWeapon is not GunController { Parameters.SightType: not SightType.Default } gun)
            return;
        wanted &= !(KeepsScopeDown && gun.Parameters.SightType == SightType.SniperScope);
        if (gun.CurrentAimState != (wanted ? AimState.NotAiming : AimState.Aiming))
            return;
        input.Aim = true;
        untilSight = SecondsBetweenSights;
    }
}
