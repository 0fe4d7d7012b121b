/*
 * Swaps the material on a player's renderers while spawn protection lasts.
 * PrepareCharacterBipedMap collects both materials and so has to run before PostInitialize, which
 * puts on the protected one and enables Update. Update waits for the protection to end, puts the
 * normal one back and switches itself off.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Shows that a player who has just spawned can't be hurt yet.</summary>
public sealed class PlayerMaterialController : Controller
{
    PlayerController player = null!;
    NetworkController network = null!;
    Material? normalMaterial;
    Material? untouchableMaterial;

    /// <summary>The protected look; it keeps the character's own texture.</summary>
    public required Material ReferenceUntouchableMaterial { get; init; }

    public override void OnCreated() => Enabled = false;

    public override void SetUpController()
    {
        base.SetUpController();
        player = this.GetRequiredComponent<PlayerController>();
        network = this.GetRequiredComponent<NetworkController>();
    }

    public override void PrepareCharacterBipedMap(BipedMap map)
    {
        base.PrepareCharacterBipedMap(map);
        // Has to be read while the normal look is on, since Show overwrites the renderers'
        // material and this is what it later puts back.
        normalMaterial = player.CharacterLodGroup.CurrentRenderer.Material;
        untouchableMaterial = PlayerManager.Instance.GetDerivedMaterial(normalMaterial, ReferenceUntouchableMaterial);
    }

    public override void Initialize(Team side)
    {
        base.Initialize(side);
        Enabled = false;
    }

    public override void PostInitialize()
    {
        base.PostInitialize();
        if (!IsProtected())
            return;
        Enabled = true;
        Show(untouchableMaterial);
    }

    public override void Update(float seconds)
    {
        // First person ends the look at once, even under protection, and it stays off until the
        // next PostInitialize.
        if (!IsFps && IsProtected())
            return;
        Show(normalMaterial);
        Enabled = false;
    }

    public override void OnReturnToPool()
    {
        base.OnReturnToPool();
        Show(normalMaterial);
        Enabled = false;
    }

    /// <summary>
    /// Without an owner the comparison is null == true, so the player counts as unprotected.
    /// </summary>
    bool IsProtected() => player.OwnerPlayer?.IsUntouchable(network.LastMessageTime) == true;

    void Show(Material? material)
    {
        foreach (SkinnedMeshRenderer renderer in player.CharacterLodGroup.Renderers)
            renderer.Material = material;
    }
}
