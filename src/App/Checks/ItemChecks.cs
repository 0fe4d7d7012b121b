/*
 * Holds the backend's catalogue against the game's own skin, badge and sound files, and yields a
 * sentence for each mismatch that says what to change. Compare looks for ids missing on either
 * side; the queries after it check names, pictures and collections.
 */
using Quorvane.Backend;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;

namespace Quorvane.Zandrove.App.Checks;

/// <summary>Whether the server gives only things that the game can show, and the game knows none that nobody can get.</summary>
static class ItemChecks
{
    const string Catalogue = "assets/data/backend/catalogue.json";

    [DataCheck]
    public static IEnumerable<string> FindProblems()
    {
        IReadOnlyList<ItemData> items = SeedData.Load().Catalogue.Items;
        // Two skins with the same id make this throw, instead of being reported as a problem.
        Dictionary<int, string> names = SkinFile.Load().Skins.ToDictionary(skin => skin.Id, skin => skin.DisplayName);
        // The id decides which file an item is compared with. Cases and boxes have no such file
        // and only need a picture. Names are compared just for skins known to both sides, since
        // Compare already reports the others. Items without a collection drop out at OfType, and
        // Distinct reports a faulty collection once, however many items belong to it. Its name
        // must match a property of LocalizedTerms.Collections exactly, in upper and lower case
        // too.
        return
        [
            .. Compare(items.Where(item => ItemKinds.IsSkinId(item.Id)), names.Keys, SkinFile.Path),
            .. Compare(items.Where(item => ItemKinds.IsBadgeId(item.Id)), BadgeFile.Load().ById.Keys, BadgeFile.Path),
            .. Compare(items.Where(item => ItemKinds.IsSoundId(item.Id)), SoundFile.Load().ById.Keys, SoundFile.Path),
            .. from item in items
               where names.TryGetValue(item.Id, out string? name) && name != item.Name
               select $"{Catalogue} calls {item.Id} \"{item.Name}\", but assets/{SkinFile.Path} calls it \"{names[item.Id]}\"; give both the same name.",
            .. from item in items
               where (ItemKinds.IsCaseId(item.Id) || ItemKinds.IsBoxId(item.Id)) && !Assets.Exists(ItemLook.PicturePathOf(item.Name))
               select $"assets/{ItemLook.PicturePathOf(item.Name)} is missing; \"{item.Name}\" of {Catalogue} looks like that.",
            .. from collection in items.Select(item => item.Collection).OfType<string>().Distinct()
               where typeof(LocalizedTerms.Collections).GetProperty(collection) == null || !Assets.Exists(ItemLook.EmblemPathOf(collection))
               select $"The collection \"{collection}\" of {Catalogue} needs a term in Collections of assets/data/terms and LocalizedTerms, and an emblem assets/{ItemLook.EmblemPathOf(collection)}.",
        ];
    }

    /// <summary>
    /// With 1 and 2 given and 2 and 3 known, it reports 1 as lacking in the file and 3 as lacking
    /// in the catalogue.
    /// </summary>
    static IEnumerable<string> Compare(IEnumerable<ItemData> given, IEnumerable<int> known, string file)
    {
        // Copied because it is gone through twice, and the query behind it would otherwise run
        // again.
        ItemData[] all = [.. given];
        HashSet<int> shown = [.. known];
        foreach (ItemData item in all.Where(item => !shown.Contains(item.Id)))
            yield return $"{Catalogue} gives \"{item.Name}\" ({item.Id}), which assets/{file} lacks; add it there.";
        foreach (int id in shown.Except(all.Select(item => item.Id)))
            yield return $"assets/{file} has {id}, which {Catalogue} lacks; nobody can get it. Add it there, or remove it here.";
    }
}
