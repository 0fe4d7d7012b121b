using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Weapons;

/// <summary>
/// Loads the materials of weapons. Plain ones and the skins of this client's player are there from the start; the others'
/// skins are loaded beside the game, one at a time, while the weapon shows its plain look.
/// </summary>
public sealed class WeaponMaterialManager : LazySingleton<WeaponMaterialManager>
{
    static readonly Logger Log = Logger.Create(typeof(WeaponMaterialManager));

    readonly List<WeaponMaterialController> controllers = [];
    readonly Queue<SkinLook> waiting = new();
    readonly HashSet<int> unknownSkins = [];
    Dictionary<SkinLook, Material?> skins = [];
    Material?[] plain = [];
    VideoSettingsStore? settings;
    WeaponParameters[] weapons = [];
    bool isLoading;

    /// <summary>Once, at the set-up of a match.</summary>
    public void Configure(WeaponParameters[] matchWeapons)
    {
        weapons = matchWeapons;
        settings = VideoSettingsStore.Instance;
        settings.MaterialQualityChanged += ReloadAll;
        settings.AnisotropicFilteringChanged += SharpenSkins;
        ReloadAll();
    }

    /// <summary>After a change of quality. Every weapon shows the new materials before the old ones are let go.</summary>
    public void ReloadAll()
    {
        waiting.Clear();
        skins = [];
        plain = [LoadPlain(WeaponLodGroup.FirstPersonLayer), LoadPlain(WeaponLodGroup.ThirdPersonLayer)];
        foreach (WeaponParameters weapon in weapons)
        {
            int skinId = InventoryManager.Instance.GetEquippedSkinId(weapon.Id);
            if (skinId != 0 && InventoryManager.Instance.FindSkin(skinId) is { } skin)
                skins[new SkinLook(skinId, WeaponLodGroup.FirstPersonLayer)] = MaterialOf(skin, skin.LoadTexture(TierOf(WeaponLodGroup.FirstPersonLayer)));
        }

        foreach (WeaponMaterialController controller in controllers)
            controller.Refresh();
    }

    public override void OnDestroyed()
    {
        if (settings != null)
        {
            settings.MaterialQualityChanged -= ReloadAll;
            settings.AnisotropicFilteringChanged -= SharpenSkins;
        }

        base.OnDestroyed();
    }

    internal void Register(WeaponMaterialController controller) => controllers.Add(controller);

    internal void Unregister(WeaponMaterialController controller) => controllers.Remove(controller);

    /// <summary>What a weapon shows now. A skin that is missing is ordered.</summary>
    internal Material? GetMaterial(WeaponMaterialController controller)
    {
        if (plain.Length == 0)
            plain = [LoadPlain(WeaponLodGroup.FirstPersonLayer), LoadPlain(WeaponLodGroup.ThirdPersonLayer)];
        Material? usual = plain[controller.WeaponLayer];
        if (controller.SkinId == 0)
            return usual;
        var look = new SkinLook(controller.SkinId, controller.WeaponLayer);
        if (!skins.ContainsKey(look))
            Order(look);   // in a world without real time it is there at once
        return skins.GetValueOrDefault(look) ?? usual;
    }

    void Order(SkinLook look)
    {
        if (InventoryManager.Instance.FindSkin(look.SkinId) == null)
        {
            // Other clients may name any number. The weapon stays plain.
            if (unknownSkins.Add(look.SkinId))
                Log.Error($"There is no skin {look.SkinId}.");
            return;
        }

        if (waiting.Contains(look))
            return;
        waiting.Enqueue(look);
        if (!isLoading)
            LoadWaiting().Forget();
    }

    async Task LoadWaiting()
    {
        isLoading = true;
        try
        {
            while (this.Exists() && waiting.TryPeek(out SkinLook look))
            {
                Dictionary<SkinLook, Material?> target = skins;
                SkinDefinition skin = InventoryManager.Instance.FindSkin(look.SkinId)!;
                int tier = TierOf(look.Layer);
                Material? material = null;
                try
                {
                    material = MaterialOf(skin, await World.Background.Run(() => skin.LoadTexture(tier)));
                }
                catch (AssetException e)
                {
                    Log.Error(e);   // the weapon stays plain, and the next skin comes all the same
                }

                // The quality may have changed meanwhile; then all of it was ordered anew.
                if (target != skins)
                    continue;
                waiting.Dequeue();
                skins[look] = material;
                foreach (WeaponMaterialController controller in controllers)
                {
                    if (controller.SkinId == look.SkinId && controller.WeaponLayer == look.Layer)
                        controller.Refresh();
                }
            }
        }
        finally
        {
            isLoading = false;
        }
    }

    static Material MaterialOf(SkinDefinition skin, Texture texture)
    {
        texture.IsSharpAtSlant = VideoSettingsStore.Instance.AnisotropicFiltering;
        return new Material { Name = skin.Name, Texture = texture, CoversColors = true };
    }

    void SharpenSkins()
    {
        foreach (Material? skin in skins.Values)
        {
            if (skin?.Texture is { } texture)
                texture.IsSharpAtSlant = VideoSettingsStore.Instance.AnisotropicFiltering;
        }
    }

    static Material? LoadPlain(int layer) => WeaponResources.LoadDefaultMaterial(TierOf(layer));

    /// <summary>From 0, the cheapest, to 3. Other people's weapons always have the cheapest.</summary>
    static int TierOf(int layer) => layer == WeaponLodGroup.FirstPersonLayer
        ? Math.Clamp((int)VideoSettingsStore.Instance.MaterialQuality, 0, 3)
        : 0;

    /// <summary>A skin as it looks in one kind of view.</summary>
    readonly record struct SkinLook(int SkinId, int Layer);
}
