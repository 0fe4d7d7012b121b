/*
 * Poses animated soldiers in a row, then replaces them all at once with ragdolls that take the hit
 * described for each. OnCreated prepares the physics layers and the ragdoll pools before it places
 * the soldiers. Update waits for the delay, shoots everybody once and hides the standing models;
 * Space shows them again and restarts the wait. The index in the table of falls ties everything
 * together: it finds the soldier, and one more than it is the ragdoll's id.
 */
using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Soldiers who are shot from different sides, to see how they fall. Space lets them stand up and fall again; E pushes those
/// who lie there, each time at another bone.
/// </summary>
public sealed class FallingBodies : Component
{
    /// <summary>Until they are shot, after the scene begins and after each Space. Seconds.</summary>
    const float Delay = 0.5f;

    /// <summary>
    /// Shot directions are in world space, but motion is the soldier's own. As the soldiers face
    /// −Z, a shot along (0, 0, 1) meets its soldier from the front.
    /// </summary>
    static readonly ImmutableArray<Fall> Falls =
    [
        new("trooper", Team.Ct, BoneId.Spine2, 95, new(0, 0, 1), Motion: default),
        new("nomad", Team.Tr, BoneId.Head, 95, new(0.5f, 0, -1), Motion: default),
        new("sapper", Team.Ct, BoneId.Spine1, 60, new(-1, 0, 0), Motion: new(0, 4.6f)),
        new("drifter", Team.Tr, BoneId.LeftThigh, 45, new(-1, 0, 0.4f), Motion: new(4, 0)),
        new("trooper", Team.Ct, BoneId.RightHand, 160, new(1, 0.2f, 0), Motion: default, Stance: 0),
    ];

    /// <summary>
    /// In the order of Falls, since Shoot uses one index for both.
    /// </summary>
    readonly List<BipedMap> soldiers = [];
    float time;
    bool haveFallen;
    int pushes;

    /// <summary>Of the shots, in the order of the soldiers.</summary>
    public static ImmutableArray<Vector3> Directions { get; } = [.. Falls.Select(f => Vector3.Normalize(f.Direction))];

    /// <summary>
    /// Asks for the ids that Shoot gives out, from 1 up, and leaves out those without an active
    /// ragdoll. The query runs anew at each enumeration, so it follows the present state.
    /// </summary>
    public IEnumerable<RagdollController> Bodies => Enumerable.Range(1, Falls.Length).Select(RagdollManager.Instance.GetActive).OfType<RagdollController>();

    public override void OnCreated()
    {
        Layers.SetUp(World.Physics);
        RagdollManager.Instance.CreatePools(
            ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/ct.json"), ResourceUtil.LoadRequired<PlayerCharacters>("data/characters/tr.json"), countPerKey: 3);
        for (int i = 0; i < Falls.Length; i++)
        {
            Fall fall = Falls[i];
            BipedMap soldier = PlayerTemplate.PlaceModel(Assets.Load<Model>($"models/characters/{fall.Team.ToString().ToLowerInvariant()}_{fall.Skin}.glb"), $"Soldier {i}", Layers.Default);
            // The 2 is the middle index of five falls, which puts them from −5.2 to 5.2 around
            // this object. It has to change with the length of the table.
            soldier.Transform.SetPose(Transform.Position + new Vector3((i - 2) * 2.6f, 0, 0), Rotations.FromAngles(0, 180));
            Animator animator = soldier.Owner.Add(new Animator { Asset = Assets.Load<AnimatorAsset>("data/animators/player-body.json") });
            animator.SetInteger(BodyAnimParameters.ActiveWeaponId, (int)WeaponId.AKR);
            animator.SetTrigger(BodyAnimParameters.Take);
            // The soldiers run on the spot: motion goes to the animation here, and only Shoot
            // turns it into a velocity for the ragdoll.
            animator.SetFloat(BodyAnimParameters.MotionX, fall.Motion.X);
            animator.SetFloat(BodyAnimParameters.MotionY, fall.Motion.Y);
            animator.SetFloat(BodyAnimParameters.Stance, fall.Stance);
            soldiers.Add(soldier);
        }
    }

    public override void Update(float seconds)
    {
        time += seconds;
        // Handled before the delay is checked, so the time set to 0 here already holds back the
        // shots in this same frame.
        if (World.Input.WentDown(Key.Space))
        {
            time = 0;
            haveFallen = false;
            Show(true);
        }

        if (World.Input.WentDown(Key.E))
            PushAll();
        if (haveFallen || time < Delay)
            return;
        haveFallen = true;
        for (int i = 0; i < Falls.Length; i++)
            Shoot(i);
        // Comes after every shot, because each ragdoll is spawned from its soldier.
        Show(false);
    }

    void PushAll()
    {
        // Counts through the bone values from 0 to RightFoot and then starts over; one press
        // pushes the same bone of every body.
        BoneId bone = (BoneId)(pushes++ % ((int)BoneId.RightFoot + 1));
        foreach (RagdollController body in Bodies)
            body.Push(bone, 95, Vector3.UnitZ);
    }

    void Shoot(int index)
    {
        Fall fall = Falls[index];
        BipedMap soldier = soldiers[index];
        var hit = new HitData
        {
            Direction = Vector3.Normalize(fall.Direction),
            WeaponId = WeaponId.AKR,
            Hits = [new HitboxHit(default, soldier.RequireBone(fall.Bone).Position, fall.Impulse, 100, 100, fall.Bone, false)],
        };
        // Carries the soldier's own motion into world space: 4.6 forward becomes (0, 0, −4.6)
        // after the half turn.
        Vector3 velocity = soldier.Transform.Direction(new Vector3(fall.Motion.X, 0, fall.Motion.Y));
        RagdollManager.Instance.Simulate(new RagdollSpawnInfo(index + 1, fall.Team, fall.Skin, soldier, velocity), hit);
    }

    void Show(bool visible)
    {
        foreach (BipedMap soldier in soldiers)
            soldier.GetRequiredComponent<SkinnedMeshLodGroup>().SetVisible(visible);
    }

    /// <param name="Motion">Right and forward as the soldier sees it, in metres a second.</param>
    sealed record Fall(string Skin, Team Team, BoneId Bone, float Impulse, Vector3 Direction, Vector2 Motion, float Stance = 1);
}
