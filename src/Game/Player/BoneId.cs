namespace Quorvane.Zandrove.Player;

/// <summary>The bones of a biped model, by the names that its file gives them.</summary>
public enum BoneId
{
    Head = 0,
    Neck = 1,
    Spine1 = 2,
    Spine2 = 3,
    LeftUpperarm = 4,
    LeftForearm = 5,
    LeftHand = 6,
    LeftShoulder = 7,
    RightShoulder = 8,
    RightUpperarm = 9,
    RightForearm = 10,
    RightHand = 11,
    Hip = 12,
    LeftThigh = 13,
    LeftCalf = 14,
    LeftFoot = 15,
    RightThigh = 16,
    RightCalf = 17,
    RightFoot = 18,
    RightThumb0 = 19,
    LeftThumb0 = 20,
}
