using System.Numerics;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Weapons;

/// <summary>Ready-made weapons for the ground.</summary>
public sealed class WeaponDropPool : KeyedObjectPool<WeaponId, WeaponDropController, WeaponDropPool.Template, WeaponLodGroup>
{
    readonly Dictionary<WeaponId, WeaponParameters> weapons;
    readonly WeaponDropParameters tuning;
    readonly SceneObject root;

    /// <param name="root">All its weapons lie under it, in the pool and on the ground.</param>
    public WeaponDropPool(IEnumerable<WeaponParameters> weapons, int countPerWeapon, WeaponDropParameters tuning, SceneObject root)
    {
        this.weapons = weapons.ToDictionary(weapon => weapon.Id);
        this.tuning = tuning;
        this.root = root;
        Populate(countPerWeapon);
    }

    /// <summary>Null for a weapon that the match doesn't have.</summary>
    public WeaponParameters? GetParameters(WeaponId id) => weapons.GetValueOrDefault(id);

    public void RefreshLods()
    {
        foreach (WeaponDropController drop in GetAllItems())
            drop.LodGroup.ReloadMeshes();
    }

    public override void ReturnToPool(WeaponDropController item)
    {
        base.ReturnToPool(item);
        item.OnReturnToPool();
    }

    protected override Dictionary<WeaponId, Template> LoadTemplates() => weapons.Values.ToDictionary(
        weapon => weapon.Id,
        weapon => new Template(weapon, WeaponResources.LoadNearestLodMeshes(weapon.Id, WeaponLodGroup.ThirdPersonLayer, 0).MergedMesh));

    protected override PoolEntry Create(WeaponId key, Template template)
    {
        SceneObject item = WeaponResources.PlaceModel(key, root);
        item.Active = false;
        var drop = item.Add(new WeaponDropController());
        drop.Setup(template, tuning);
        return new PoolEntry(drop, drop.LodGroup);
    }

    protected override void SetUpTemplate(Template template)
    {
    }

    protected override void SetUpItem(WeaponDropController item, WeaponLodGroup itemData, Template template)
    {
    }

    /// <summary>What all drops of one weapon have in common.</summary>
    public sealed class Template(WeaponParameters weapon, ModelMesh mesh)
    {
        public WeaponParameters Weapon => weapon;

        public Bounds Bounds => mesh.Bounds;

        /// <summary>The outermost corners of the weapon: enough for a hull that lies as the weapon would.</summary>
        public Vector3[] Hull { get; } = [.. Directions().Select(way => mesh.Positions.MaxBy(corner => Vector3.Dot(corner, way))).Distinct()];

        static IEnumerable<Vector3> Directions()
        {
            for (int i = 0; i < 27; i++)
            {
                if (i != 13)
                    yield return new Vector3((i % 3) - 1, (i / 3 % 3) - 1, (i / 9) - 1);
            }
        }
    }
}
