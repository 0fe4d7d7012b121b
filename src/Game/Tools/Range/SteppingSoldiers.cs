using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Soldiers who aim, and go in all eight directions without leaving their place: ahead, then round by the right. The lowest row is seen from
/// the front, the next from the side, the highest from behind. They turn to both sides, run, go to and fro, walk, and creep.
/// </summary>
public sealed class SteppingSoldiers : Component
{
    const float SecondsEach = 1.6f, Apart = 1.25f, RowHeight = 2.15f, Columns = 8, DegreesPerSecond = 130;

    /// <summary>Of the rows, against who faces the camera. Degrees.</summary>
    static readonly ImmutableArray<float> Turns = [0, 90, 180];

    readonly List<(PlayerController Player, Vector3 Home, Vector2 Way)> soldiers = [];
    float time;

    public override void Start()
    {
        WeaponManager.Instance.InitializeAll();
        string[] models = ["ct_trooper", "tr_nomad", "ct_scout", "tr_raider", "ct_medic", "tr_smith", "ct_gunner", "tr_drifter"];
        WeaponId[] guns = [WeaponId.M4, WeaponId.P90, WeaponId.AKR, WeaponId.SM1014, WeaponId.AWM, WeaponId.UMP45, WeaponId.G22, WeaponId.AKR12];
        for (int row = 0; row < Turns.Length; row++)
        {
            var floor = new SceneObject("Floor") { Layer = Layers.Bullet };
            floor.Transform.Position = new Vector3(0, (row * RowHeight) - 0.05f, 0);
            floor.Add(new BoxCollider { Size = new Vector3(40, 0.1f, 40) });
            for (int i = 0; i < Columns; i++)
            {
                PlayerController player = PlayerTemplate.Build();
                var home = new Vector3((i - ((Columns - 1) / 2)) * Apart, row * RowHeight, 0);
                player.Transform.SetPose(home, Rotations.FromAngles(0, 180 + Turns[row]));
                player.SetUp(
                    PlayerTemplate.PlaceModel(Assets.Load<Model>($"models/characters/{models[i]}.glb"), "Character", Layers.Default),
                    PlayerTemplate.PlaceModel(Assets.Load<Model>("models/arms/ct.glb"), "Arms", Layers.FirstPerson));
                player.Initialize(i % 2 == 0 ? Team.Ct : Team.Tr);
                player.SwitchToThirdPerson();
                player.SetCharacterVisible(true);
                player.Weaponry.SetWeapon(WeaponManager.Instance.Get(guns[i], 0), WeaponTakeMode.SetAndTake);
                var (right, ahead) = MathF.SinCos(i * MathF.Tau / Columns);
                soldiers.Add((player, home, new Vector2(right, ahead)));
            }
        }
    }

    public override void Update(float seconds)
    {
        time += seconds;
        int part = (int)(time / SecondsEach) % 5;
        float half = time % SecondsEach < SecondsEach / 2 ? 1 : -1;
        float pace = part switch { 0 => 0, 2 => time % (SecondsEach / 2) < SecondsEach / 4 ? -1 : 1, 3 => 0.37f, _ => 1 };
        Vector2 look = part == 0 ? new(0, half * DegreesPerSecond * seconds) : default;
        foreach (var (player, home, way) in soldiers)
        {
            MovementData data = player.Movement.Data;
            data.PreviousPosition += home - data.Position;   // the speed stays
            data.Position = player.Transform.Position = home;
            player.Aim.ExpectShot();
            player.ApplyInput(new PlayerInput { MoveX = way.X * pace, MoveY = way.Y * pace, Crouch = part == 4, LookDelta = look }, seconds);
        }
    }
}
