/*
 * Keeps weapon objects for reuse, by weapon id. LoadTemplates gathers the assets of each weapon of
 * the match, and Create builds a hidden weapon from them under the root. ReturnToPool hides a
 * weapon that comes back and puts it under that root again.
 */
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Ready-made weapons of a match.</summary>
public sealed class WeaponPool : KeyedObjectPool<WeaponId, WeaponController, WeaponAssets, WeaponLodGroup>
{
    readonly SceneObject root;
    /// <summary>
    /// Filled by ToDictionary, so two weapons with the same id make the constructor throw.
    /// </summary>
    readonly Dictionary<WeaponId, WeaponParameters> parameters;

    /// <param name="root">The pool's weapons lie under it.</param>
    public WeaponPool(IReadOnlyList<WeaponParameters> weapons, int countPerWeapon, SceneObject root)
    {
        // Fields are set before Populate, because LoadTemplates reads Weapons and Create reads the
        // root.
        this.root = root;
        Weapons = weapons;
        parameters = weapons.ToDictionary(w => w.Id);
        Populate(countPerWeapon);
    }

    public IReadOnlyList<WeaponParameters> Weapons { get; }

    /// <summary>Null for a weapon that the pool doesn't have.</summary>
    public WeaponParameters? GetParameters(WeaponId id) => parameters.GetValueOrDefault(id);

    public void RefreshLods()
    {
        foreach (WeaponController weapon in GetAllItems())
            weapon.LodGroup.ReloadMeshes();
    }

    public override void ReturnToPool(WeaponController item)
    {
        // Checked before anything changes, so a second return throws and leaves the weapon as it
        // was.
        if (!IsInUse(item))
            throw new KeyNotFoundException($"{item} is not handed out, or was returned before.");
        // The base call comes last: the weapon is hidden and back under the root before the pool
        // takes it.
        item.OnReturnToPool();
        item.SetShown(false);
        item.Owner.SetParent(root, PoseChange.ResetLocal);
        base.ReturnToPool(item);
    }

    protected override Dictionary<WeaponId, WeaponAssets> LoadTemplates() => Weapons.ToDictionary(
        weapon => weapon.Id,
        weapon => new WeaponAssets(weapon, WeaponResources.LoadAnimationParameters(weapon.Id), WeaponResources.LoadSoundParameters(weapon.Id)));

    protected override PoolEntry Create(WeaponId key, WeaponAssets template)
    {
        try
        {
            SceneObject item = WeaponResources.PlaceModel(key, root);
            WeaponController weapon = item.Add(WeaponSnapshotRegistry.CreateController(template.Parameters));
            item.Add(new WeaponAnimationEventController());
            item.Add(new WeaponAnimationController());
            item.Add(WeaponResources.CreateSoundController(key));
            weapon.Setup(template);
            weapon.SetShown(false);
            return new PoolEntry(weapon, weapon.LodGroup);
        }
        catch (Exception e)
        {
            // Adds which weapon failed, and keeps the cause as the inner exception.
            throw new InvalidOperationException($"The weapon {key} could not be made: {e.Message}", e);
        }
    }

    protected override void SetUpTemplate(WeaponAssets template)
    {
    }

    /// <summary>
    /// Empty because Create has already passed the template to the weapon's Setup.
    /// </summary>
    protected override void SetUpItem(WeaponController item, WeaponLodGroup itemData, WeaponAssets template)
    {
    }
}
