using System.Collections.Immutable;
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Effects;

/// <summary>
/// Whoever has killed the player, where they stood when they fired: while the view goes to them, they stay there. When they ran on, one looked at a bare wall
/// with a name on it. For their picture they stand on both feet, each time in another way, with what they held at the deadly shot: in the middle of a step,
/// they were a figurine that topples over. Others fight on beside them, but nobody comes before them, who seemed to bear their name; and only their picture is
/// without anybody else. Nothing that the killer has left is there, where another one fell beside a gun in the air.
/// </summary>
public sealed class StillFigure : Component
{
    /// <summary>Where there is no head to be found, in metres above the feet.</summary>
    const float UsualHeight = 1.6f;

    /// <summary>A gun that was just let go within so many metres may be theirs.</summary>
    const float GunsWithin = 4, SecondsOfFlight = 3;

    /// <summary>Others are left out who come nearer than this to the line of sight to the killer, also behind them, in metres, or are on this part of the way.</summary>
    const float Beside = 1.4f, Before = 0.8f;

    /// <summary>The same for their helper, who has a name of their own: only whoever covers the killer is left out, in metres.</summary>
    const float BesideForHelper = 0.6f;

    /// <summary>How far a head turns towards the camera, in degrees.</summary>
    const float MostTurn = 50;

    static readonly ImmutableArray<BoneId> AllBones = [.. Enum.GetValues<BoneId>()];

    /// <summary>Once they are gone, they don't come back before the picture.</summary>
    readonly List<PlayerController> leftOut = [];

    PlayerController model = null!;
    Statue? asFired, forPicture;
    bool isPosed;

    /// <summary>Actor number of whom it shows.</summary>
    public int ModelId { get; private init; }

    /// <summary>They stand there from now on. Before it, the frame shows them in the middle of their step.</summary>
    public event Action? Posed;

    /// <summary>For their picture, and no longer as they fired.</summary>
    public bool IsPictured { get; private set; }

    /// <summary>Who had hurt the player more than the killer, and fights on beside them.</summary>
    public PlayerController? Helper { get; init; }

    public Team Team { get; private init; }

    /// <summary>What is seen of them. Null if there was nothing left of them.</summary>
    public SkinnedMeshRenderer? Body => Shown?.Body;

    /// <summary>What is seen in their hands.</summary>
    public IReadOnlyList<MeshRenderer> Gun => Shown?.Gun ?? [];

    /// <summary>Of the head, in metres above the feet. Some crouch.</summary>
    public float Height { get; private set; } = UsualHeight;

    Statue? Shown => IsPictured ? forPicture : asFired;

    /// <summary>Else the object serves somebody else.</summary>
    bool IsThere => model.Exists() && model.OwnerId == ModelId && model.BipedMap.Exists();

    public static StillFigure Of(PlayerController player, PlayerController? helper = null)
    {
        ArgumentNullException.ThrowIfNull(player);
        var place = new SceneObject("Still figure");
        place.Transform.SetPose(player.Transform.Position, player.Transform.Rotation);
        OcclusionControl.Instance.AlwaysDrawn = player.Owner;
        return place.Add(new StillFigure { model = player, ModelId = player.OwnerId, Team = player.Team, Helper = helper });
    }

    /// <summary>After the players, whose hands are where they are in this frame.</summary>
    public override void LateUpdate(float seconds)
    {
        if (isPosed)
            return;
        isPosed = true;
        if (IsThere)
            TakePoses();
        OcclusionControl.Instance.AlwaysDrawn = null;
        OcclusionControl.Instance.LeavesOut ??= IsLeftOut;
        Posed?.Invoke();
    }

    /// <summary>From now on they stand there for their picture.</summary>
    public void Stand()
    {
        Outline? line = Body?.Outline is { } own ? own with { IsThroughWalls = false } : null;
        asFired?.Show(false);
        IsPictured = true;
        forPicture?.Show(true);
        Body?.Outline = line;
    }

    /// <summary>Whoever they stood for is seen again, from this frame on.</summary>
    public void MakeWay()
    {
        Owner.Active = false;
        ShowOthers();
    }

    public override void OnDestroyed() => ShowOthers();

    /// <summary>Turns head and eyes towards a place, as far as a neck can.</summary>
    public void LookAt(Vector3 place)
    {
        if (forPicture?.Body is not { Bones: { } bones })
            return;
        Vector3 way = Vector3.Transform(place - Transform.Position, Quaternion.Conjugate(Transform.Rotation));
        float angle = Math.Clamp(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), -MostTurn, MostTurn);
        Quaternion turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(angle));
        Vector3 neck = Array.Find(bones, static bone => bone.Owner.Name == nameof(BoneId.Head))?.Position ?? default;
        foreach (Transform bone in bones)
        {
            if (bone.Owner.Name == nameof(BoneId.Head) || CharacterFace.Owns(bone.Owner.Name))
                bone.SetPose(neck + Vector3.Transform(bone.Position - neck, turn), turn * bone.Rotation);
        }
    }

    /// <summary>The part of the face that neither their gun nor their head hides from a place, from 0 to 1.</summary>
    public float SeenPartOfFace(Vector3 eye)
    {
        // Eyes, cheeks and mouth, in metres from the head's bone, which is where the neck begins.
        ReadOnlySpan<Vector3> face = [new(0, 0.17f, 0.1f), new(-0.06f, 0.12f, 0.1f), new(0.06f, 0.12f, 0.1f), new(0, 0.06f, 0.11f)];
        int seen = 0;
        foreach (Vector3 part in face)
        {
            Vector3 point = Transform.Position + new Vector3(0, Height, 0) + Vector3.Transform(part, Transform.Rotation);
            bool isBefore = Vector3.Dot(eye - point, Transform.Forward) > 0;
            seen += isBefore && forPicture?.Gun.Exists(piece => IsBetween(piece, eye, point)) != true ? 1 : 0;
        }

        return (float)seen / face.Length;
    }

    static bool IsBetween(MeshRenderer piece, Vector3 eye, Vector3 point)
    {
        if (piece.Mesh == null || !Matrix4x4.Invert(piece.Transform.Matrix, out Matrix4x4 toPiece))
            return false;
        Vector3 from = Vector3.Transform(eye, toPiece);
        return piece.Mesh.Bounds.IsCrossed(from, Vector3.Transform(point, toPiece) - from);
    }

    /// <summary>Without those who have fallen: whoever lies before the killer is no part of their picture.</summary>
    public static void TakePicture(Action take)
    {
        ArgumentNullException.ThrowIfNull(take);
        Renderer[] fallen = [.. RagdollManager.Instance.Bodies.Select(static body => body.LodGroup.CurrentRenderer).Where(static body => body.Enabled)];
        Array.ForEach(fallen, static body => body.Enabled = false);
        try
        {
            take();
        }
        finally
        {
            Array.ForEach(fallen, static body => body.Enabled = true);
        }
    }

    static void ShowOthers()
    {
        if (OcclusionControl.IsCreated)
            (OcclusionControl.Instance.AlwaysDrawn, OcclusionControl.Instance.LeavesOut) = (null, null);
    }

    bool IsLeftOut(ObjectOccludee thing) => thing switch
    {
        PlayerOcclusionController other => IsPictured || other.Player == model || IsInTheWay(other.Player),
        RagdollOcclusionController => thing.Owner == RagdollManager.Instance.GetActive(ModelId)?.Owner,
        WeaponOcclusionController gun => gun.Drop.SecondsSinceLaunch < SecondsOfFlight && Vector3.Distance(gun.Transform.Position, Transform.Position) < GunsWithin,
        _ => false,
    };

    bool IsInTheWay(PlayerController other)
    {
        if (leftOut.Contains(other))
            return true;
        if (!MainCamera.Exists)
            return false;
        Vector3 eye = MainCamera.Instance.CachedTransform.Position, way = (Transform.Position - eye) with { Y = 0 }, there = (other.Transform.Position - eye) with { Y = 0 };
        float distance = Math.Max(0.01f, way.Length()), ahead = Vector3.Dot(there, way) / distance, aside = (there - (way * (ahead / distance))).Length();
        bool isInTheWay = other == Helper ? ahead > 0 && ahead < distance && aside < BesideForHelper : ahead > 0 && (aside < Beside || ahead < distance * Before);
        if (isInTheWay)
            leftOut.Add(other);
        return isInTheWay;
    }

    void TakePoses()
    {
        Transform.SetPose(model.Transform.Position, model.Transform.Rotation);   // copies that nobody sees don't turn
        BipedMap biped = model.BipedMap!;
        (Transform Bone, Vector3 Position, Quaternion Rotation)[] pose = [.. AllBones.Select(biped.RequireBone).Select(static bone => (bone, bone.LocalPosition, bone.LocalRotation))];
        AimController aim = model.Require<AimController>();
        aim.EndStep();
        asFired = Copy();
        asFired.Show(true);
        if (model.Weaponry.CurrentWeapon?.Map.MuzzlePoint?.Transform is { } muzzle)
            BulletTraceEmitter.Instance.BeginAtStillGun(muzzle, Likeness.Copy(muzzle, Owner));
        if (model.Owner.Get<ContactShadow>() is { } shadow)
            Owner.Add(new ContactShadow { Size = shadow.Size, GroundLayers = shadow.GroundLayers });
        biped.Owner.Get<CharacterFace>()?.PoseForPicture();
        aim.PoseForPicture(model.Weaponry.CurrentWeapon?.Id.HoldFamilyOf(), RelayNetwork.Client.LocalPlayer.GetDeaths());
        forPicture = Copy();
        if (biped.GetBone(BoneId.Head) is { } head)
            Height = head.Position.Y - Transform.Position.Y;
        foreach (var (bone, position, rotation) in pose)
            bone.SetLocalPose(position, rotation);   // bullets still meet the player where they are
    }

    /// <summary>Of the model as it stands now.</summary>
    Statue Copy()
    {
        var copy = new Statue(Likeness.Copy(model.CharacterLodGroup.CurrentRenderer, Owner), Likeness.Copy(model.Weaponry.CurrentWeapon, Owner));
        copy.Show(false);
        return copy;
    }

    sealed record Statue(SkinnedMeshRenderer Body, List<MeshRenderer> Gun)
    {
        public void Show(bool isShown)
        {
            Body.Enabled = isShown;
            Gun.ForEach(piece => piece.Enabled = isShown);
        }
    }
}
