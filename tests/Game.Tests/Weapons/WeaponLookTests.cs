/*
 * Checks how a weapon looks under changing video settings, and that weapons can be set up anew for
 * each match. Each test builds its own TestWorld and initialises WeaponManager in it before asking
 * for a weapon. Settings are changed through VideoSettingsStore, and the result is read from the
 * mesh or material that the weapon's WeaponLodGroup shows.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Settings.Video;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Weapons;

public class WeaponLookTests
{
    const int TigerSkin = 44003;

    [Fact]
    public void A_weapon_on_the_ground_keeps_its_skin_when_the_quality_changes()
    {
        using var test = new TestWorld();
        WeaponManager.Instance.Initialize([WeaponResources.LoadParameters(WeaponId.AKR)], 1);
        SceneObject dropped = WeaponResources.PlaceModel(WeaponId.AKR);
        WeaponMaterialController look = dropped.Require<WeaponMaterialController>();
        look.Initialize(TigerSkin);
        look.Refresh();
        test.Step();
        Material before = Shown();
        Assert.Equal("AKRTiger", before.Name);

        VideoSettingsStore.Instance.SetMaterialQuality(QualityLevel.Low);
        test.Step();
        Assert.Equal("AKRTiger", Shown().Name);
        // The name alone would also fit a material that was left untouched; another object under
        // the same name shows that the skin was made again for the new quality.
        Assert.NotSame(before, Shown());
        Assert.False(Shown().Texture!.IsSharpAtSlant);
        VideoSettingsStore.Instance.SetAnisotropicFiltering(true);
        Assert.True(Shown().Texture!.IsSharpAtSlant);

        // Other clients may name any number.
        look.Initialize(44999);
        look.Refresh();
        test.Step();
        Assert.Equal("Weapon", Shown().Name);
        Assert.Equal(1, test.Log.TakeErrors("44999"));

        Material Shown() => dropped.Require<WeaponLodGroup>().BodyRenderer.Material!;
    }

    [Fact]
    public void Low_model_quality_shows_simpler_weapons_at_once()
    {
        using var test = new TestWorld();
        WeaponManager.Instance.Initialize([WeaponResources.LoadParameters(WeaponId.AKR)], 1);
        WeaponLodGroup weapon = WeaponManager.Instance.Get(WeaponId.AKR, 0).LodGroup;
        int detailed = Triangles();

        VideoSettingsStore.Instance.SetModelQuality(QualityLevel.Low);
        // No frame is stepped after the setting, so it has to act at once. With 1000 triangles in
        // detail, 250 to 750 would pass.
        Assert.InRange(Triangles(), detailed / 4, detailed * 3 / 4);
        VideoSettingsStore.Instance.SetModelQuality(QualityLevel.High);
        Assert.Equal(detailed, Triangles());

        int Triangles()
        {
            weapon.SetWeaponLayer(WeaponLodGroup.FirstPersonLayer);
            return weapon.BodyRenderer.Mesh!.Indices.Length / 3;
        }
    }

    [Fact]
    public void The_next_match_makes_its_own_weapons()
    {
        Scenes.Register("Weapon test", _ => { });
        using var test = new TestWorld();
        // The second pass is the one that counts: by then the manager has already made weapons in
        // an earlier load of the scene.
        for (int match = 0; match < 2; match++)
        {
            test.World.Scenes.LoadNow("Weapon test");
            WeaponManager.Instance.Initialize([WeaponResources.LoadParameters(WeaponId.Knife)], 2);
            Assert.Equal(WeaponId.Knife, WeaponManager.Instance.GetPlainKnife().Id);
        }
    }
}
