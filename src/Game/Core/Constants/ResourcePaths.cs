/*
 * Holds, as compile-time constants, the strings by which assets are found, so that callers share
 * one spelling. Paths use forward slashes, with none at the start or end and no file extension;
 * whoever joins a folder with a name adds the slash between them. Longer paths spell their folder
 * out instead of building on the folder's constant, so a renamed folder has to be changed in each
 * of them. Constants are copied into the assemblies that use them, which must be rebuilt after a
 * change.
 */
namespace Quorvane.Zandrove;

/// <summary>Where data files and templates are, relative to the assets.</summary>
public static class ResourcePaths
{
    public const string Characters = "Characters";
    public const string Arms = "Arms";
    public const string PlayerFolder = "Player";
    /// <summary>
    /// An entry inside the folder of the same name: the first "Player" is the folder, the second
    /// what lies in it.
    /// </summary>
    public const string Player = "Player/Player";
    public const string PlayerHitboxConfig = "Player/PlayerHitboxConfig";

    public const string GameModes = "GameModes";
    public const string Levels = "Levels";

    public const string Ragdoll = "Ragdoll/Ragdoll";
    public const string RagdollParameters = "Ragdoll/RagdollParameters";

    public const string Weapons = "Weapons";
    public const string Effects = "Effects";
    public const string SurfaceImpactParams = "Effects/SurfaceImpactParams";
    public const string CharacterImpactParams = "Effects/CharacterImpactParams";
    public const string MuzzleFlashParams = "Effects/MuzzleFlashParams";
    public const string BulletTraceParams = "Effects/BulletTraceParams";
    /// <summary>
    /// Lies under "Parameters", not under the folder that Weapons names, so joining Weapons with a
    /// name does not find it.
    /// </summary>
    public const string WeaponDropParameters = "Parameters/WeaponDropParameters";

    public const string Ui = "UI";
    public const string GameView = "GameView";
    public const string Dialogs = "UI/Dialogs";
    public const string Canvas = "UI/Canvas";

    public const string SceneObjects = "SceneObjects";
    public const string AvatarsConfig = "SceneObjects/AvatarsConfig";

    public const string Camera = "Camera";
    public const string FpsCamera = "Camera/FpsCamera";
    public const string MainCamera = "Camera/MainCamera";
    public const string PlayerDieEffectParameters = "Camera/PlayerDieEffectParameters";
    public const string PlayerFocusEffectParameters = "Camera/PlayerFocusEffectParameters";
    public const string BombExplosionEffectParameters = "Camera/BombExplosionEffectParameters";
    public const string PlayerSpawnEffectParameters = "Camera/PlayerSpawnEffectParameters";
    public const string HighlightEffectParameters = "Camera/HighlightEffectParameters";

    public const string Inventory = "Inventory";
    public const string Skins = "Inventory/Skins";

    public const string PlayController = "PlayController";
    public const string ProfileController = "ProfileController";
    public const string FriendsController = "FriendsController";
    public const string InventoryController = "InventoryController";
    public const string Inspect = "Inspect";
    public const string ClanController = "ClanController";
    /// <summary>
    /// Has the same value as Settings below, unlike its neighbours, whose values end in
    /// "Controller". Changing one of the two leaves the other where it was.
    /// </summary>
    public const string SettingsController = "Settings";
    public const string MessagesController = "MessagesController";
    public const string MedalsController = "MedalsController";

    public const string Settings = "Settings";
    public const string ProfileSettings = "Settings/ProfileSettings";
    public const string ViewAudioClips = "Settings/ViewAudioClips";
    public const string AmbientSoundParameters = "Settings/AmbientSoundParameters";

    /// <summary>
    /// This and the next three are endings of names, not paths. "_BumpedDiffuse" does not end in
    /// "_Diffuse", because no underscore stands before its "Diffuse"; a test for the endings
    /// therefore gives the same answer in any order.
    /// </summary>
    public const string PbrSuffix = "_PBR";
    public const string BumpedSpecularSuffix = "_BumpedSpecular";
    public const string BumpedDiffuseSuffix = "_BumpedDiffuse";
    public const string DiffuseSuffix = "_Diffuse";
}
