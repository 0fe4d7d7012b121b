using System.Collections.Immutable;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;

namespace Quorvane.Zandrove.Player;

/// <summary>What is seen of a player, and who looks through their eyes.</summary>
public sealed partial class PlayerController : IOcclusionReceiver
{
    BipedMap character = null!;
    BipedMap arms = null!;
    BipedMap? bound;
    SkinnedMeshLodGroup? boundLodGroup;
    bool characterVisible;
    ImmutableArray<GroundContact> feet = [];

    /// <summary>Where the match's camera looks from.</summary>
    public required Transform MainCameraHolder { get; init; }

    /// <summary>Where the camera of the first-person arms looks from.</summary>
    public required Transform FpsCameraHolder { get; init; }

    public PlayerMainCamera? MainCamera { get; private set; }

    public PlayerFPSCamera? FpsCamera { get; private set; }

    public ViewMode ViewMode { get; private set; }

    /// <summary>They would fill the picture, and fade out of it: then the fire of their gun isn't drawn either.</summary>
    internal bool IsOutOfPicture { get; set; }

    /// <summary>The model that is bound now; null in the pool.</summary>
    public BipedMap? BipedMap => bound;

    public SkinnedMeshLodGroup CharacterLodGroup { get; private set; } = null!;

    public SkinnedMeshLodGroup ArmsLodGroup { get; private set; } = null!;

    public void SwitchToFirstPerson() => Switch(ViewMode.FPS, arms);

    public void SwitchToThirdPerson() => Switch(ViewMode.TPS, character);

    public void SetCharacterVisible(bool visible)
    {
        characterVisible = visible;
        boundLodGroup?.SetVisible(visible);
        Weaponry.SetVisible(visible);
        HitController.TriggerCapsule.Enabled = visible;
        this.GetRequiredComponent<ContactShadow>().Enabled = visible;
    }

    /// <summary>Lets the match's camera look through this player's eyes.</summary>
    public void SetMainCamera(Camera camera)
    {
        ArgumentNullException.ThrowIfNull(camera);
        MainCamera = camera.Owner.GetOrAdd<PlayerMainCamera>();
        MainCamera.Attach(this, MainCameraHolder);
    }

    /// <summary>Shows this player's arms and weapon over the picture of the match's camera.</summary>
    public void SetFpsCamera(Camera camera)
    {
        ArgumentNullException.ThrowIfNull(camera);
        FpsCamera = camera.Owner.GetOrAdd<PlayerFPSCamera>();
        FpsCamera.Attach(this, FpsCameraHolder);
    }

    /// <summary>Lets go of both cameras; they stay where they are.</summary>
    public void ReleaseCameras()
    {
        MainCamera?.Detach();
        FpsCamera?.Detach();
    }

    internal void ClearMainCamera() => MainCamera = null;

    internal void ClearFpsCamera() => FpsCamera = null;

    public void OnOcclusionBecameVisible()
    {
        PlayerTrash.Instance.Restore(bound!);
        SetCharacterVisible(characterVisible);
    }

    public void OnOcclusionBecameInvisible()
    {
        PlayerTrash.Instance.Park(bound!);
        Weaponry.SetVisible(false);
        this.GetRequiredComponent<ContactShadow>().Enabled = false;
    }

    void SetUpModels(BipedMap characterBiped, BipedMap armsBiped)
    {
        character = characterBiped;
        CharacterLodGroup = TakeIn(character);
        foreach (Controller controller in controllers)
            controller.PrepareCharacterBipedMap(character);
        PutAway(character);
        feet = [Foot(BoneId.LeftFoot), Foot(BoneId.RightFoot)];

        arms = armsBiped;
        ArmsLodGroup = TakeIn(arms);
        foreach (Controller controller in controllers)
            controller.PrepareArmsBipedMap(arms);
        PutAway(arms);
    }

    SkinnedMeshLodGroup TakeIn(BipedMap map)
    {
        map.Owner.SetParent(Owner, PoseChange.ResetLocal);
        return map.GetRequiredComponent<SkinnedMeshLodGroup>();
    }

    GroundContact Foot(BoneId bone) => new(character.RequireBone(bone), Ahead: 0.07f, Thickness: 0.08f, Width: 0.22f, Length: 0.42f);

    static void PutAway(BipedMap map)
    {
        PlayerTrash.Instance.Register(map);
        PlayerTrash.Instance.Park(map);
    }

    void Switch(ViewMode mode, BipedMap map)
    {
        if (ViewMode == mode)
            return;
        if (Occlusion.State == OcclusionState.Invisible)
            Occlusion.ForceVisibility(true);   // with the model that was hidden; the next frame decides on the new one
        Bind(map);
        ViewMode = mode;
        foreach (Controller controller in controllers)
            controller.SetViewMode(mode);
    }

    void Bind(BipedMap map)
    {
        PlayerTrash.Instance.Restore(map);
        map.Transform.SetLocalPose(default, System.Numerics.Quaternion.Identity);
        if (bound.Exists())
            PlayerTrash.Instance.Park(bound);
        bound = map;
        boundLodGroup = map.GetRequiredComponent<SkinnedMeshLodGroup>();
        this.GetRequiredComponent<ContactShadow>().Contacts = map == character ? feet : [];   // in first person, the feet are put away, and would darken the ground there
        foreach (Controller controller in controllers)
            controller.SetBipedMap(map);
        SetCharacterVisible(characterVisible);
    }

    void ForgetModel()
    {
        ViewMode = ViewMode.None;
        if (bound.Exists())
            PlayerTrash.Instance.Park(bound);
        bound = null;
        boundLodGroup = null;
    }
}
