/*
 * Lines up armed soldiers who keep turning towards a pair of eyes, while the eyes step through a
 * fixed list of heights and aim offsets. Start builds the floor and the soldiers, with weapons
 * from the manager it has just initialised. Each Update places the eyes first and then steers
 * every soldier through ordinary player input, so what is seen comes from the same aiming code
 * that a player's mouse drives.
 */
using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// What somebody sees at whom others aim: from eye to eye, from below and from above. Then what those see who stand to the left and to the right.
/// </summary>
public sealed class AimingSoldiers : Component
{
    const float SecondsEach = 1, Apart = 0.95f;

    /// <summary>Where the eyes are, against the middle of the soldiers' feet, and by how many degrees these aim past them.</summary>
    static readonly ImmutableArray<(float Height, float Past)> Views = [(1.62f, 0), (-0.6f, 0), (4.5f, 0), (1.62f, 30), (1.62f, -30)];

    static readonly ImmutableArray<(string Model, WeaponId Gun)> Cast =
    [
        ("ct_trooper", WeaponId.M4), ("tr_nomad", WeaponId.SM1014), ("ct_scout", WeaponId.P90), ("tr_raider", WeaponId.AKR),
        ("ct_medic", WeaponId.AWM), ("tr_smith", WeaponId.UMP45), ("tr_drifter", WeaponId.G22), ("ct_gunner", WeaponId.FAMAS),
    ];

    readonly List<PlayerController> soldiers = [];
    float time;

    public required Transform Eyes { get; init; }

    public required float Distance { get; init; }

    public override void Start()
    {
        WeaponManager.Instance.InitializeAll();
        var floor = new SceneObject("Floor") { Layer = Layers.Bullet };
        // Half the box's thickness below zero, so its top lies at height 0, where the soldiers are
        // placed.
        floor.Transform.Position = new Vector3(0, -0.05f, 0);
        floor.Add(new BoxCollider { Size = new Vector3(40, 0.1f, 40) });
        for (int i = 0; i < Cast.Length; i++)
        {
            PlayerController player = PlayerTemplate.Build();
            // Centres the row on x = 0: eight soldiers stand from −3.325 to 3.325. The half turn
            // makes them face −Z, where the eyes are.
            player.Transform.SetPose(new Vector3((i - ((Cast.Length - 1) / 2f)) * Apart, 0, 0), Rotations.FromAngles(0, 180));
            player.SetUp(
                PlayerTemplate.PlaceModel(Assets.Load<Model>($"models/characters/{Cast[i].Model}.glb"), "Character", Layers.Default),
                PlayerTemplate.PlaceModel(Assets.Load<Model>("models/arms/ct.glb"), "Arms", Layers.FirstPerson));
            player.Initialize(Cast[i].Model.StartsWith("ct", StringComparison.Ordinal) ? Team.Ct : Team.Tr);
            player.SwitchToThirdPerson();
            player.SetCharacterVisible(true);
            player.Weaponry.SetWeapon(WeaponManager.Instance.Get(Cast[i].Gun, 0), WeaponTakeMode.SetAndTake);
            soldiers.Add(player);
        }
    }

    public override void Update(float seconds)
    {
        // Whole seconds pick the view, and the remainder wraps it: 4.2 gives the fifth view, 5.0
        // the first again. Time is advanced afterwards, so the first frame shows view 0.
        var (height, past) = Views[(int)(time / SecondsEach) % Views.Length];
        time += seconds;
        Eyes.Position = new Vector3(0, height, -Distance);
        Eyes.LookAt(new Vector3(0, 0.95f, 0));
        foreach (PlayerController player in soldiers)
        {
            player.Aim.ExpectShot();
            // Turning the line to the eyes about the vertical shifts the aim sideways by the
            // view's degrees and leaves its height as it was.
            Vector3 way = Vector3.Transform(Eyes.Position - player.Aim.AimPivot.Position, Rotations.FromAngles(0, past)), now = player.Aim.AimPivot.Angles;
            Vector3 wanted = Rotations.ToAngles(Rotations.Look(way, Vector3.UnitY));
            // Only the difference from the present angles is sent, pitch in X and yaw in Y. The
            // yaw arguments stand in the opposite order to those of pitch, so exchanging them
            // would turn the soldiers away from the eyes.
            player.ApplyInput(new PlayerInput { LookDelta = new Vector2(VectorMath.DeltaAngle(now.X, wanted.X), VectorMath.DeltaAngle(wanted.Y, now.Y)) }, seconds);
        }
    }
}
