using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Finds the bones of a character or of first-person arms. It lies on the model's root.</summary>
public sealed class BipedMap : Component
{
    readonly Transform?[] bones = new Transform?[Enum.GetValues<BoneId>().Length];

    /// <summary>Null for a number that names no bone.</summary>
    public Transform? GetBone(BoneId id) => (uint)id < (uint)bones.Length ? bones[(int)id] : null;

    /// <summary>A bone that the caller can't do without.</summary>
    public Transform RequireBone(BoneId id) =>
        GetBone(id) ?? throw new InvalidOperationException($"{this} has no bone {id}. Give the model an object of that name.");

    /// <summary>Looks for the bones by their names, below the model's root.</summary>
    public void FindBones()
    {
        foreach (BoneId id in Enum.GetValues<BoneId>())
            bones[(int)id] = Owner.FindBelow(id.ToString())?.Transform;
    }

    public static bool IsHead(BoneId id) => id is BoneId.Head or BoneId.Neck;

    public static bool IsChestOrArms(BoneId id) => id is >= BoneId.Spine2 and <= BoneId.RightHand;

    public static bool IsStomach(BoneId id) => id is BoneId.Spine1 or BoneId.Hip;

    public static bool IsLegs(BoneId id) => id is >= BoneId.LeftThigh and <= BoneId.RightFoot;

    public static bool IsSpine(BoneId id) => id is BoneId.Spine1 or BoneId.Spine2;
}
