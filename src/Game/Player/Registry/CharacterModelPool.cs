/*
 * Builds whole players, character and arms together, before they are needed, and picks skins that
 * still have a free one. The skin decides only the character's model; the arms come from one model
 * for the entire pool. SetUpTemplates loads the sleeves' material, Create assembles an inactive
 * player, and SetUpItem puts that material on its arms.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Settings.Video;

namespace Quorvane.Zandrove.Player;

/// <summary>Ready-made player objects of one side, by skin.</summary>
public sealed class CharacterModelPool : KeyedObjectPool<string, PlayerController, Model, PlayerModels>
{
    readonly PlayerCharacters characters;
    readonly Model arms;
    /// <summary>
    /// Null until SetUpTemplates has run, which must therefore come before SetUpItem. The players
    /// share this one object.
    /// </summary>
    Material? armsMaterial;

    public CharacterModelPool(string arms, PlayerCharacters characters, int countPerKey)
    {
        this.characters = characters;
        this.arms = CharacterKeys.LoadArms(arms);
        Populate(countPerKey);
    }

    public IReadOnlyList<string> Skins => characters.Skins;

    /// <summary>The wanted skin, or another one where it has no free object.</summary>
    public string FreeSkin(string wanted) => HasNoFreeItem(wanted) ? RandomAvailableKey() : wanted;

    /// <summary>A skin at random, one with a free object if there is any.</summary>
    public string RandomAvailableKey()
    {
        string[] free = [.. Skins.Where(skin => !HasNoFreeItem(skin))];
        // With nothing free it draws from all skins, so the result doesn't promise a free object.
        // If only the second of three skins has one, that skin is certain; if none has, each of
        // the three can come up.
        return (free.Length > 0 ? free : characters.Skins).RandomElement()!;
    }

    public void RefreshLodGroups()
    {
        foreach (PlayerController player in GetAllItems())
        {
            player.ArmsLodGroup.ApplyQualityLimit();
            player.CharacterLodGroup.ApplyQualityLimit();
        }
    }

    protected override Dictionary<string, Model> LoadTemplates() => CharacterKeys.LoadCharacterModels(characters);

    protected override void SetUpTemplates()
    {
        base.SetUpTemplates();
        // The quality is read here, and RefreshLodGroups doesn't load the material again: it only
        // applies the limit to the LOD groups.
        armsMaterial = CharacterKeys.LoadArmsMaterial(VideoSettingsStore.Instance.MaterialQuality);
    }

    protected override void SetUpTemplate(Model template)
    {
    }

    protected override PoolEntry Create(string key, Model template)
    {
        PlayerController player = PlayerTemplate.Build();
        BipedMap character = PlayerTemplate.PlaceModel(template, "Character", Layers.Default);
        player.SetUp(character, PlayerTemplate.PlaceModel(arms, "Arms", Layers.FirstPerson));
        // A player waits switched off, so that it takes no part in the scene while it lies in the
        // pool.
        player.Owner.Active = false;
        return new PoolEntry(player, new PlayerModels(player.ArmsLodGroup, player.CharacterLodGroup));
    }

    protected override void SetUpItem(PlayerController item, PlayerModels itemData, Model template)
    {
        // Only the arms get the shared material; the character's renderers keep what their model
        // gave them.
        foreach (SkinnedMeshRenderer renderer in itemData.Arms.Renderers)
            renderer.Material = armsMaterial;
    }
}

/// <summary>What can be seen of one player object.</summary>
public sealed record PlayerModels(SkinnedMeshLodGroup Arms, SkinnedMeshLodGroup Character);
