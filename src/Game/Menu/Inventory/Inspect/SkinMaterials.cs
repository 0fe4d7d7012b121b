using Quorvane.Engine;

namespace Quorvane.Zandrove.Inventory;

/// <summary>What covers the weapons that the player has looked at lately, as finely as there is. All skins together would take over 200 MB.</summary>
sealed class SkinMaterials(World world)
{
    const int Kept = 6;

    /// <summary>The latest last.</summary>
    readonly List<(int Id, Material Material)> materials = [];

    /// <summary>Null until it was loaded, and after six others.</summary>
    public Material? Find(int id)
    {
        int place = materials.FindIndex(known => known.Id == id);
        if (place < 0)
            return null;
        var found = materials[place];
        materials.RemoveAt(place);
        materials.Add(found);
        return found.Material;
    }

    /// <summary>Reads it beside the game.</summary>
    /// <exception cref="AssetException">There is no such picture, or it is broken.</exception>
    public async Task<Material> Load(SkinDefinition skin)
    {
        string file = AssetFolder.PathOf(skin.TexturePath);
        Texture texture = await world.Background.Run(() =>
        {
            var read = new Texture(Picture.Read(file), () => Picture.Read(file)) { IsSharpAtSlant = true };
            read.MakeSmallerCopies();
            return read;
        });
        var material = new Material { Name = skin.Name, Texture = texture, CoversColors = true };
        materials.Add((skin.Id, material));
        if (materials.Count > Kept)
        {
            world.Destroy(materials[0].Material.Texture);
            materials.RemoveAt(0);
        }

        return material;
    }

    public void Clear()
    {
        foreach (var (_, material) in materials)
            world.Destroy(material.Texture);
        materials.Clear();
    }
}
