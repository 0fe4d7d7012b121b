using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Player;

/// <summary>How a body falls: one that was only let go stood, knelt or lay there like a doll.</summary>
public sealed partial class RagdollController
{
    /// <summary>Weaker hits push as if they were this strong: nobody falls without a reason that can be seen.</summary>
    const float LeastImpulse = 50;

    /// <summary>The pellets of a shell together push no harder than this: who flew through a room with the legs in the air weighed nothing.</summary>
    const float MostImpulse = 150;

    /// <summary>This share of a shot's push moves the body. With all of it, who stood flew off on straight legs, like a board.</summary>
    const float Given = 0.6f;

    /// <summary>The push comes in so many equal parts besides the first, one with each step of the simulation.</summary>
    const int PushSteps = 3;

    /// <summary>Metres from the feet up to head or hip of somebody who sits or kneels. The dead would look as if they crouched and waited.</summary>
    const float Sitting = 0.36f;

    /// <summary>Such a body is tipped over between these seconds after the shot. Later it comes to rest.</summary>
    const float TippingFrom = 0.42f, TippingTo = 1.4f;

    /// <summary>Who sits even now leans on something, and tips over another way. Seconds.</summary>
    const float StillSitting = 0.7f;

    /// <summary>Above their feet: what is lower goes the other way, or they would lean on whatever stops the head. Metres.</summary>
    const float Pivot = 0.2f;

    /// <summary>What the dead need to lie down, in metres: from their feet on, and to either side. Lower things they lie over.</summary>
    const float LyingLength = 1.7f, HalfWidth = 0.35f, AboveSteps = 0.35f;

    /// <summary>From this cosine on, the shooter sees a body foreshortened. Right along the shot, that is as bad as so much less room to lie.</summary>
    const float AlongShot = 0.65f, Foreshortened = 0.6f;

    /// <summary>Ground that is so much higher or lower is no worse than any other that nobody lies on, in metres.</summary>
    const float Deep = 0.8f;

    /// <summary>From the feet to the head of whoever lies stretched out, in metres.</summary>
    const float Stretched = 1.2f;

    /// <summary>Away from the usual way, in degrees.</summary>
    static ReadOnlySpan<float> Turns => [0, 25, -25, 50, -50, 80, -80, -110, 110, -140, 180];

    /// <summary>Seconds after the shot: when the body is on its way down, and before it comes to rest.</summary>
    const float StraightenFrom = 0.42f, StraightenUntil = 1.6f;

    /// <summary>So long do feet stay that stood on the ground when the shot came, and so near to it is a foot that stands: seconds, and metres from the ankle.</summary>
    const float FeetStay = 0.32f, AnkleAbove = 0.2f;

    /// <summary>So long do the knees bend under the weight of the body, and the hip comes down over the feet. Seconds.</summary>
    const float KneesGiveWay = 0.42f;

    /// <summary>What legs still bear between these seconds, in m/s²: not at once, since a shot has to be seen in the next pictures.</summary>
    const float LegsBear = 8, GivesWay = 0.06f, LegsBearUntil = 0.45f;

    /// <summary>Metres from hip to sole, and from hip to head.</summary>
    const float LegLength = 0.9f, TrunkLength = 0.65f;

    /// <summary>So much faster than by their weight do limbs fall that are above the hip, in m/s², from so many seconds after the shot on. Full so many metres above it.</summary>
    const float Heavy = 30, HeavyFrom = 0.34f, FullWeightAbove = 0.15f;

    /// <summary>How far the arms of the dead lie from their sides, against the way to their feet.</summary>
    const float ArmsAside = 0.45f;

    /// <summary>
    /// For so many seconds, arms, neck and back give way by themselves: as all parts of a body fall equally fast, it went down in the pose in which it had
    /// aimed. Neck and back turn so fast at a right angle to where they sink, in radians a second, and take up so much of that speed each second.
    /// </summary>
    const float GoesLimp = 0.4f, Sinking = 14, TakesUp = 24;

    /// <summary>The share of their speed that limbs lose each second when they come to rest.</summary>
    const float Resting = 12;

    /// <summary>After so many seconds a body that is slower than this lies still, in metres a second.</summary>
    const float LiesStillAfter = 2.2f, Slow = 0.3f;

    /// <summary>
    /// A body whose hip is so near to its feet, in metres, lies on the ground, and loses this share of its speed each second. They are smooth capsules:
    /// they slid on like on ice. The last number is the speed, in metres a second, from which on they brake no harder: a bomb throws them far.
    /// </summary>
    const float HipLies = 0.25f, StopsSliding = 9, FastestToStop = 1.2f;

    static readonly FirstSpeed NoSpeed = new();
    static readonly ImmutableArray<BoneId> Trunk = [BoneId.Hip, BoneId.Spine1, BoneId.Spine2];
    static readonly ImmutableArray<BoneId> AboveHip = [BoneId.Spine1, BoneId.Spine2, BoneId.Head];
    static readonly ImmutableArray<BoneId> Borne = [BoneId.Hip, .. AboveHip, BoneId.LeftUpperarm, BoneId.RightUpperarm, BoneId.LeftThigh, BoneId.RightThigh];
    static readonly ImmutableArray<BoneId> ArmParts = [BoneId.LeftForearm, BoneId.RightForearm, BoneId.LeftHand, BoneId.RightHand];
    static readonly ImmutableArray<BoneId> Limbs = [.. ArmParts, BoneId.LeftCalf, BoneId.RightCalf, BoneId.LeftFoot, BoneId.RightFoot];
    static readonly ImmutableArray<BoneId> Legs = [BoneId.LeftThigh, BoneId.RightThigh, BoneId.LeftCalf, BoneId.RightCalf];
    static readonly ImmutableArray<BoneId> Feet = [BoneId.LeftFoot, BoneId.RightFoot];

    readonly List<(RigidBody Body, Vector3 Push)> pushes = [];
    readonly List<RigidBody> planted = [];
    int pushStep = PushSteps;

    /// <summary>Away from the shot and to one side, on the level.</summary>
    Vector3 wayDown;

    bool hasTurned;
    bool isResting;

    /// <summary>Pushes one part of the body, and those that hang on it with their share.</summary>
    public void Push(BoneId bone, float strength, Vector3 direction)
    {
        bone = bone switch
        {
            BoneId.Neck => BoneId.Head,
            BoneId.LeftShoulder or BoneId.RightShoulder => BoneId.Spine2,
            _ => bone,
        };
        if (!bodies.TryGetValue(bone, out RigidBody? struck))
            return;

        // Somewhat upwards, so that the feet don't hold the body back.
        Vector3 whole = Vector3.Normalize((Normal(direction) * 3) + Vector3.UnitY) * (strength * Given);
        BoneAffectGroup? group = Array.Find(parameters.BoneAffectGroups, g => g.Bone == bone);
        float total = group == null ? 1 : group.SelfWeight + group.AffectedBones.Sum(static b => b.Weight);
        pushes.Clear();
        pushStep = 0;
        foreach (AffectedBone affected in group?.AffectedBones ?? [])
            pushes.Add((bodies[affected.Bone], whole * (affected.Weight / total / PushSteps)));
        pushes.Add((struck, whole * ((group?.SelfWeight ?? 1) / total / PushSteps)));
        GivePushes();
    }

    public override void FixedUpdate(float seconds)
    {
        if (!bodies.TryGetValue(BoneId.Hip, out RigidBody? hip) || hip.IsKinematic)
            return;   // kept for the camera, or lies still
        float time = Seconds - secondsLeft;
        if (time < FeetStay)
            HoldFeet();
        if (time is > GivesWay and < LegsBearUntil)
            Support(LegsBear * seconds);
        if (time < KneesGiveWay)
        {
            Buckle(seconds);
            Topple(seconds);
        }
        else if (time < parameters.StretchSeconds)
            StretchOut(seconds);
        if (time is > StraightenFrom and < StraightenUntil)
            Straighten(seconds);
        if (own != null || held != null)
            LoosenGrip(time);
        if (time < GoesLimp)
            Slump(seconds);
        else if (time < StraightenUntil)
            DropArms(parameters.DropArms * seconds);
        if (time is > HeavyFrom and < LiesStillAfter)
            WeighDown(seconds);
        if (hip.Transform.Position.Y - Math.Min(bodies[BoneId.LeftFoot].Transform.Position.Y, bodies[BoneId.RightFoot].Transform.Position.Y) < HipLies)
            StopSliding(hip.Velocity with { Y = 0 }, seconds);
        if (time is > TippingFrom and < TippingTo)
            TipOver(time, seconds);
        else if (time >= TippingTo && !isResting)
            SetResting(true);
        if (time > LiesStillAfter && IsSlow())
            Hold(true);
        if (pushStep >= PushSteps)
            return;
        pushStep++;
        GivePushes();
    }

    /// <summary>
    /// Gives each part its first speed. A body that is only let go stands for a quarter of a second, and players shoot on at who is dead; one
    /// that only sinks looks as if it knelt down. So the shot takes the trunk along, and the legs from under it.
    /// </summary>
    void ThrowDown(Vector3 kept, HitData hit, float impulse)
    {
        Vector3 middle = bodies[BoneId.Spine1].Transform.Position;
        float speed = parameters.ThrowSpeed.Evaluate(impulse);
        var spin = new Vector3(0, Spin(hit) * speed, 0);
        foreach (var (bone, body) in bodies)
        {
            FirstSpeed share = parameters.FirstSpeeds.GetValueOrDefault(bone, NoSpeed);
            Vector3 fromMiddle = (body.Transform.Position - middle) with { Y = 0 };
            body.Velocity = kept + (speed * ((wayDown * share.Along) + (Vector3.UnitY * share.Up) + (Normal(fromMiddle) * share.Outward))) + Vector3.Cross(spin, fromMiddle);
            body.AngularVelocity = spin;
        }
    }

    /// <summary>
    /// Nobody falls straight away from the shooter: from there, a body that lies along the shot is a bundle behind two soles. Nor does anybody fall against a
    /// wall, down a stair or over an edge, if there is room beside it: they sat there, folded, or hung over it. An explosion asks for no way.
    /// </summary>
    Vector3 WayDown(HitData hit)
    {
        Vector3 shot = Normal(hit.Direction with { Y = 0 });
        if (hit.WeaponId == WeaponId.Bomb)
            return shot;
        float side = Aside(hit.FirstHit, shot) < 0 ? 1 : -1;
        Vector3 feet = (Biped.RequireBone(BoneId.LeftFoot).Position + Biped.RequireBone(BoneId.RightFoot).Position) / 2;
        return RoomiestWay(feet, Vector3.Transform(shot, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(parameters.FallAside * side))), side, shot);
    }

    /// <summary>The best way to lie from a place on the ground, near to the one that is wanted.</summary>
    /// <param name="shot">Whoever sinks along it seems to crouch, and then is a bundle.</param>
    Vector3 RoomiestWay(Vector3 from, Vector3 wanted, float side, Vector3 shot = default)
    {
        Vector3 best = wanted;
        float most = float.NegativeInfinity;
        foreach (float turn in Turns)
        {
            Vector3 way = Vector3.Transform(wanted, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(turn * side)));
            float foreshortened = Math.Max(0, MathF.Abs(Vector3.Dot(way, shot)) - AlongShot) / (1 - AlongShot);
            float worth = RoomToLie(from, way) - (MathF.Abs(turn) / 180) - (Foreshortened * foreshortened);
            if (worth > most)
                (best, most) = (way, worth);
        }

        return best;
    }

    /// <summary>How much of a body finds even ground on a way, from 0 to 1.</summary>
    float RoomToLie(Vector3 feet, Vector3 way)
    {
        Vector3 aside = new Vector3(way.Z, 0, -way.X) * HalfWidth;
        float free = Math.Min(FreeWay(feet + aside), FreeWay(feet - aside)), uneven = 0;
        for (int part = 1; part <= 2; part++)
        {
            Vector3 above = feet + (way * (free * part / 2)) + Vector3.UnitY;
            float ground = World.Physics.CastRay(above, -Vector3.UnitY, 1 + Deep, out RayHit hit, (int)Layers.BulletMask) ? hit.Point.Y : feet.Y - Deep;
            uneven = Math.Max(uneven, MathF.Abs(ground - feet.Y + AnkleAbove / 2));
        }

        return (free / LyingLength) - Math.Min(uneven, Deep);

        float FreeWay(Vector3 from) =>
            World.Physics.CastRay(from + (Vector3.UnitY * AboveSteps), way, LyingLength, out RayHit wall, (int)Layers.SolidMask) ? wall.Distance : LyingLength;
    }

    /// <summary>Turns the struck side away. Radians for each metre that the body is thrown.</summary>
    float Spin(HitData hit)
    {
        float aside = Aside(hit.FirstHit, Normal(hit.Direction with { Y = 0 }));
        return (aside < 0 ? 1 : -1) * (parameters.LeastSpin + (parameters.SpinByMetre * MathF.Abs(aside)));
    }

    /// <summary>Metres from the middle of the body to where it was struck, to the right of the shot.</summary>
    float Aside(in HitboxHit hit, Vector3 shot)
    {
        Vector3 struck = hit.Point != default ? hit.Point : Biped.RequireBone(hit.Bone).Position;
        return Vector3.Dot(struck - bodies[BoneId.Spine1].Transform.Position, Vector3.Cross(Vector3.UnitY, shot));
    }

    /// <summary>An explosion takes them along.</summary>
    void FindPlantedFeet(HitData hit)
    {
        planted.Clear();
        if (hit.WeaponId == WeaponId.Bomb)
            return;
        foreach (BoneId bone in Feet)
        {
            if (World.Physics.CastRay(bodies[bone].Transform.Position, -Vector3.UnitY, AnkleAbove, out _, (int)Layers.BulletMask))
                planted.Add(bodies[bone]);
        }
    }

    /// <summary>A body falls over its feet. When the shot took them along, too, the dead weighed nothing.</summary>
    void HoldFeet()
    {
        foreach (RigidBody foot in planted)
            foot.Velocity = new Vector3(0, Math.Min(foot.Velocity.Y, 0), 0);
    }

    /// <summary>Bends the knees ahead. On straight legs, a body fell over like a board.</summary>
    void Buckle(float seconds)
    {
        Vector3 ahead = Normal(bodies[BoneId.Hip].Transform.Forward with { Y = 0 });
        Vector3 toKnee = Normal(ahead - (Vector3.UnitY * 0.4f)), toFoot = Normal(-ahead - (Vector3.UnitY * 0.4f));
        Bend(BoneId.LeftThigh, BoneId.LeftCalf);
        Bend(BoneId.RightThigh, BoneId.RightCalf);

        void Bend(BoneId thigh, BoneId calf)
        {
            Turn(bodies[thigh], toKnee, parameters.Buckle * seconds);
            Turn(bodies[calf], toFoot, parameters.Buckle * seconds);
        }
    }

    /// <summary>Legs that give way still bear a part of the body. Without them it was on the ground within a third of a second, and nobody saw how it fell.</summary>
    void Support(float speed)
    {
        foreach (BoneId bone in Borne)
            bodies[bone].Velocity += Vector3.UnitY * speed;
    }

    /// <summary>Takes head and chest out over the feet. Who ran, or was hit by a load of shot, sank down upright, and seemed to crouch and live.</summary>
    void Topple(float seconds)
    {
        float hip = bodies[BoneId.Hip].Transform.Position.Y;
        foreach (BoneId bone in AboveHip)
            bodies[bone].Velocity += wayDown * (parameters.Topple * Math.Max(0, bodies[bone].Transform.Position.Y - hip) * seconds);
    }

    /// <summary>From the feet to the head, on the level. The less they are apart, the more it is the way that they were shot.</summary>
    Vector3 WayOfBody()
    {
        Vector3 feet = (Biped.RequireBone(BoneId.LeftFoot).Position + Biped.RequireBone(BoneId.RightFoot).Position) / 2;
        Vector3 lies = (Biped.RequireBone(BoneId.Head).Position - feet) with { Y = 0 };
        return Normal(lies + (wayDown * Math.Max(0, Stretched - lies.Length())));
    }

    /// <summary>Draws chest and feet apart.</summary>
    void StretchOut(float seconds)
    {
        Vector3 push = WayOfBody() * (parameters.Stretch * seconds);
        bodies[BoneId.Spine2].AddImpulse(push);
        bodies[BoneId.LeftCalf].AddImpulse(push / -2);
        bodies[BoneId.RightCalf].AddImpulse(push / -2);
    }

    /// <summary>
    /// Lays trunk and legs into one line on the ground: who falls over bent knees would stay on them, or lie there like a parcel. As long as the hip
    /// is in the air both slope down from it, and no leg goes up.
    /// </summary>
    void Straighten(float seconds)
    {
        Vector3 left = Biped.RequireBone(BoneId.LeftFoot).Position, right = Biped.RequireBone(BoneId.RightFoot).Position;
        float height = Math.Max(bodies[BoneId.Hip].Transform.Position.Y - Math.Min(left.Y, right.Y), 0);
        Vector3 way = WayOfBody();
        Vector3 outward = Normal(bodies[BoneId.Hip].Transform.Right with { Y = 0 });
        Vector3 toHead = Normal(way with { Y = -height / TrunkLength }), toFeet = Normal((-way) with { Y = -height / LegLength });
        foreach (BoneId bone in Trunk)
            Turn(bodies[bone], toHead, parameters.Straighten * seconds);
        foreach (BoneId bone in Legs)
            Turn(bodies[bone], toFeet, parameters.Straighten * seconds);
        Relax(BoneId.LeftThigh, BoneId.LeftCalf, BoneId.LeftFoot, -outward);
        Relax(BoneId.RightThigh, BoneId.RightCalf, BoneId.RightFoot, outward);

        // Toes sink outward and away from the shin, and the leg rolls with them. At a right angle to it, feet still stood, though on their heels.
        void Relax(BoneId thigh, BoneId calf, BoneId foot, Vector3 aside)
        {
            Vector3 shin = bodies[calf].Transform.Up;
            Vector3 turn = Vector3.Cross(bodies[foot].Transform.Up, Normal(shin + (aside * 0.6f) - (Vector3.UnitY * 0.5f))) * (parameters.RelaxFeet * seconds);
            Vector3 roll = shin * Vector3.Dot(turn, shin);
            bodies[foot].AngularVelocity += turn;
            bodies[calf].AngularVelocity += roll;
            bodies[thigh].AngularVelocity += roll;
        }
    }

    /// <summary>The arms drop, the head sinks on the chest, and the back bends the way the body falls.</summary>
    void Slump(float seconds)
    {
        Transform chest = bodies[BoneId.Spine2].Transform;
        Sink(BoneId.Head, BoneId.Spine2, chest.Forward + wayDown - (Vector3.UnitY * 0.5f));
        Sink(BoneId.Spine2, BoneId.Spine1, wayDown + (chest.Forward * 0.5f));

        // Before the body: beside it, the arm on the upper side would stay up.
        Vector3 drop = ((Normal(chest.Forward with { Y = 0 }) * 0.4f) - Vector3.UnitY) * (Heavy * seconds);
        float hip = bodies[BoneId.Hip].Transform.Position.Y;
        foreach (BoneId bone in ArmParts)
            bodies[bone].Velocity += drop * Math.Clamp((bodies[bone].Transform.Position.Y - hip) / FullWeightAbove, 0, 1);

        void Sink(BoneId bone, BoneId from, Vector3 to)
        {
            RigidBody limb = bodies[bone];
            Vector3 wanted = bodies[from].AngularVelocity + (Vector3.Cross(limb.Transform.Up, Normal(to)) * Sinking);
            limb.AngularVelocity += (wanted - limb.AngularVelocity) * (TakesUp * seconds);
        }
    }

    /// <summary>Arms that let go fall to the sides. Over the head, with fists in the air, they were a doll's.</summary>
    void DropArms(float rate)
    {
        Transform chest = bodies[BoneId.Spine2].Transform;
        Vector3 down = Normal(-chest.Up - (Vector3.UnitY * 0.5f)), aside = chest.Right * ArmsAside;
        Drop(BoneId.LeftUpperarm, BoneId.LeftForearm, Normal(down - aside));
        Drop(BoneId.RightUpperarm, BoneId.RightForearm, Normal(down + aside));

        void Drop(BoneId upper, BoneId lower, Vector3 to)
        {
            Turn(bodies[upper], to, rate);
            Turn(bodies[lower], to, rate);
        }
    }

    /// <summary>
    /// Whatever is above the hip comes down at once: legs stayed up there for a moment, like those of a chair that has fallen over. A knee falls to its
    /// side, or it would stand over its foot like an arch.
    /// </summary>
    void WeighDown(float seconds)
    {
        Transform hip = bodies[BoneId.Hip].Transform;
        float height = hip.Position.Y;
        foreach (BoneId bone in Limbs)
        {
            RigidBody limb = bodies[bone];
            float above = limb.Transform.Position.Y - height;
            if (above <= 0)
                continue;
            Vector3 aside = bone switch { BoneId.LeftCalf or BoneId.LeftForearm => hip.Right * -0.5f, BoneId.RightCalf or BoneId.RightForearm => hip.Right * 0.5f, _ => default };
            limb.Velocity += ((aside with { Y = 0 }) - Vector3.UnitY) * (Math.Min(above / FullWeightAbove, 1) * Heavy * seconds);
        }
    }

    /// <summary>All parts together, so that they still come to lie as they would.</summary>
    void StopSliding(Vector3 velocity, float seconds)
    {
        velocity *= FastestToStop / Math.Max(velocity.Length(), FastestToStop);
        foreach (RigidBody body in bodies.Values)
            body.Velocity -= velocity * (StopsSliding * seconds);
    }

    /// <summary>Turns a bone towards a direction, so fast at a right angle to it.</summary>
    static void Turn(RigidBody body, Vector3 to, float rate) => body.AngularVelocity += Vector3.Cross(body.Transform.Up, to) * rate;

    /// <summary>Whoever sits or kneels tips over as a whole, like a tree: pushed at the chest alone, they folded.</summary>
    void TipOver(float time, float seconds)
    {
        Vector3 head = Biped.RequireBone(BoneId.Head).Position, hip = Biped.RequireBone(BoneId.Hip).Position;
        float feet = Math.Min(Biped.RequireBone(BoneId.LeftFoot).Position.Y, Biped.RequireBone(BoneId.RightFoot).Position.Y);
        if (Math.Max(head.Y, hip.Y) - feet < Sitting)
            return;
        if (time > StillSitting && !hasTurned)
        {
            hasTurned = true;
            wayDown = RoomiestWay(hip with { Y = feet }, Normal((head - hip) with { Y = 0 }), side: 1);
        }

        foreach (RigidBody body in bodies.Values)
            body.Velocity += wayDown * (parameters.TipOver * (body.Transform.Position.Y - feet - Pivot) * seconds);
    }

    /// <summary>All of it: a leg that still sank was held up in the air.</summary>
    bool IsSlow()
    {
        foreach (RigidBody body in bodies.Values)
        {
            if (body.Velocity.Length() > Slow)
                return false;
        }

        return true;
    }

    void SetResting(bool resting)
    {
        isResting = resting;
        foreach (RigidBody body in bodies.Values)
            body.Drag = body.AngularDrag = resting ? Resting : 0;
    }

    void GivePushes()
    {
        foreach (var (body, push) in pushes)
            body.AddImpulse(push);
    }

    /// <summary>The angle between two directions, from 0 to 1 for opposite ones.</summary>
    static float ShareOfHalfTurn(Vector3 a, Vector3 b) => MathF.Acos(Math.Clamp(Vector3.Dot(Normal(a), Normal(b)), -1, 1)) / MathF.PI;
}
