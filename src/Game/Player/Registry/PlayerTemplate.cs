/*
 * Assembles a player's scene objects in code and places models for them. Build first makes the
 * tree of empty objects, because components added to the root afterwards are handed those
 * transforms, and it loads their settings from the assets on the way. It returns the root's
 * PlayerController, which has no models yet. PlaceModel works apart from it: it places one model
 * and gives its root a bone map, a face and a detail group.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Player;

/// <summary>Builds player objects. The order of the controllers here is the order in which each of their steps runs.</summary>
public static class PlayerTemplate
{
    /// <summary>A player without models yet.</summary>
    public static PlayerController Build()
    {
        var player = new SceneObject("Player");
        // View and ArmsChest hang under Eyes and move with it; ArmsRoot hangs directly under the
        // player, so turning the eyes alone doesn't turn it.
        Transform eyes = new SceneObject("Eyes", player).Transform;
        Transform view = new SceneObject("View", eyes.Owner).Transform;
        Transform chest = new SceneObject("ArmsChest", eyes.Owner).Transform;
        Transform armsRoot = new SceneObject("ArmsRoot", player).Transform;

        player.Add(new RelayView());
        // PlayerSoundController requires the mover on its own object during set-up, so this must
        // stay on the root.
        player.Add(new CharacterMover());
        player.Add(new ContactShadow { GroundLayers = (int)Layers.BulletMask });
        player.Add(new CharacterPlayer());
        PlayerController controller = player.Add(new PlayerController { MainCameraHolder = view, FpsCameraHolder = armsRoot });
        player.Add(new PlayerOcclusionController());
        player.Add(new PlayerOcclusionControllerSupport());
        player.Add(new MovementController { Settings = Assets.Load<MovementSettings>(MovementSettings.Path) });
        player.Add(new AimController { Parameters = Assets.Load<AimParameters>(AimParameters.Path), AimPivot = eyes, FpsSpineTarget = chest });
        player.Add(new ArmsAnimationController
        {
            Parameters = Assets.Load<ArmsAnimationParameters>(ArmsAnimationParameters.Path),
            SwaySource = eyes,
            ArmsRoot = armsRoot,
        });
        player.Add(new BodyAnimController { Config = Assets.Load<PlayerBodyAnimConfig>(PlayerBodyAnimConfig.Path) });
        player.Add(new RestController());
        player.Add(new FaceController());
        player.Add(new WeaponryController());
        player.Add(new WeaponTakeController());
        player.Add(new PlayerHitController());
        player.Add(new BombWeaponryController());
        player.Add(new PlayerSoundController { Parameters = Assets.Load<PlayerSoundParameters>(PlayerSoundParameters.Path) });
        player.Add(new NetworkController());
        // The material is made anew in each call, so no two players share this object.
        player.Add(new PlayerMaterialController
        {
            ReferenceUntouchableMaterial = new Material { Name = "Untouchable", Tint = new Color(140, 205, 255) },
        });
        return controller;
    }

    /// <summary>Places a character or arms, with what finds their bones and detail levels.</summary>
    public static BipedMap PlaceModel(Model model, string name, int layer, bool isDead = false)
    {
        SceneObject root = model.Place(name, layer: layer);
        BipedMap map = root.Add(new BipedMap());
        map.FindBones();
        CharacterFace.AddTo(root, isDead);

        // One mesh serves all levels: the renderer has a simpler one for the distance.
        var renderer = root.GetRequiredComponentInChildren<SkinnedMeshRenderer>(includeInactive: true);
        // KeepLocal carries the local pose over as it is, so an offset of the former parent no
        // longer counts.
        renderer.Owner.SetParent(root, PoseChange.KeepLocal);
        root.Add(new SkinnedMeshLodGroup
        {
            Layers = [new LodLayer { Lods = [new Lod(1)] }],
            Levels = [renderer.Owner],
            Renderers = [renderer],
        });
        return map;
    }
}
