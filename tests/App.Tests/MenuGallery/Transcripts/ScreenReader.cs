using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Friends;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Profile;
using Quorvane.Zandrove.Settings.Controls;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Tests.MenuGallery.Transcripts;

/// <summary>
/// Reads a menu aloud: its texts and signs from the lowest layer to the topmost, without what is hidden. What can be clicked stands in
/// brackets with all that it shows, or with its name when that is only a picture; signs stand as &lt;Close&gt;, things as &lt;M4 Tiger&gt;, and the
/// world behind it all as {Lobby, oneself, soldier}.
/// </summary>
sealed partial class ScreenReader(World world, Faces faces)
{
    /// <summary>As much stands on one line.</summary>
    const int LettersOfLine = 80;

    static readonly Dictionary<Sprite, string> Signs = typeof(Icons).GetProperties(BindingFlags.Public | BindingFlags.Static)
        .Where(static sign => sign.PropertyType == typeof(Icon)).GroupBy(static sign => (Sprite)sign.GetValue(null)!).ToDictionary(static sign => sign.Key, static sign => sign.First().Name);

    /// <summary>Currencies, ranks, and emblems of modes and collections. What else lies beside them is decoration.</summary>
    static readonly Dictionary<Sprite, string> Emblems = Assets.Files("pictures/interface", ".png")
        .Select(static path => (Picture: (Sprite)Assets.Load<PictureSprite>(path), Words: $"({Path.GetFileNameWithoutExtension(path).Replace('_', ' ')})"))
        .Where(static emblem => Mark().IsMatch(emblem.Words)).ToDictionary(static emblem => emblem.Picture, static emblem => emblem.Words);

    /// <summary>By their colours: that is how players see what a thing is worth.</summary>
    static readonly Dictionary<Color, string> Rarities = Enum.GetValues<ItemRarity>().Where(static rarity => rarity > ItemRarity.Common)
        .ToDictionary(static rarity => rarity.GetColor(), static rarity => $"({rarity.ToString().ToLowerInvariant()})");

    /// <summary>What is wrong, what is good, and where the player writes.</summary>
    const string Red = "(red) ", Green = "(green) ", Writing = "(writing)";

    readonly Dictionary<Sprite, string> things = [];
    int catalogue;   // the number of things for which it was filled

    public List<string> Read()
    {
        if (catalogue != ZurInventory.Definitions.Count)
        {
            catalogue = ZurInventory.Definitions.Count;
            foreach (ItemLook look in ZurInventory.Definitions.Keys.Select(ItemLook.Find).OfType<ItemLook>())
                things.TryAdd(look.Picture, look.Name);
        }

        var lines = new List<string>();
        if (MenuWorld.Instance is { } behind)
            lines.Add($"{{{string.Join(", ", [behind.Place, .. behind.People.ToArray().Select(Describe)])}}}");
        foreach (Canvas canvas in world.Canvases.All)
        {
            if (canvas.Owner.Name != "Pages")   // the gallery's own
                lines.AddRange(Read(canvas.Owner));
        }

        return lines;
    }

    public List<string> Read(SceneObject item)
    {
        if (!item.Active || item.Get<CanvasGroup>() is { IsHidden: true } or { Alpha: 0 })
            return [];
        List<string> parts = [];
        foreach (Component component in item.Components)
        {
            if (component.IsRunning && Describe(component) is { Length: > 0 } words)
                parts.Add(words);
        }

        foreach (SceneObject child in item.Children)
            parts.AddRange(Read(child));
        if (item.Get<IPointerClick>() != null)
            return [$"[{NameOf(item, string.Join(' ', parts))}]{(item.Get<Selectable>() is { Interactable: false } ? " off" : "")}"];
        return parts.Count > 1 && parts.Sum(static part => part.Length + 1) <= LettersOfLine ? [string.Join(' ', parts)] : parts;
    }

    /// <summary>As steps call it. The marks only say how it looks.</summary>
    public static string WithoutMarks(string words) => Mark().Replace(words, "").Replace(" ]", "]", StringComparison.Ordinal).TrimEnd();

    [GeneratedRegex(@"\((red|green|yellow|marked|online|signal|writing|coin|gold|uncommon|rare|epic|legendary|arcane|(coins|gold|mode|collection|level|face) ?[\w ]+)\) ?")]
    private static partial Regex Mark();

    static string NameOf(SceneObject item, string words) => WithoutMarks(words).Length > 0 ? words : $"{item.Name} {words}".TrimEnd();

    static string MarkOf(Text text) => text.Color == Colors.DangerText ? Red : text.Color == Colors.Good ? Green : "";

    /// <summary>What most players want to press, or is their own; the row whose menu is open; a friend who is there.</summary>
    static string? MarkOf(Image ground) =>
        ground.Color == Colors.Accent || ground.Color == ButtonLook.Primary.Fill ? "(yellow)"
        : ground.Owner.Name == "Selected" || (ground.Color == Colors.Tab && ground.Owner.Get<FriendRowView>() != null) ? "(marked)"
        : ground.Color == Colors.Good ? "(online)"
        : Rarities.TryGetValue(ground.Color, out string? rarity) && ground.Owner.GetAbove<ControlsSettingsController>() == null ? rarity   // a sight may have such a colour, too
        : null;

    static string Describe(MenuSoldier soldier) => soldier.IsOwn ? "oneself" : soldier.Glass > 0 ? string.Create(CultureInfo.InvariantCulture, $"{soldier.Glass * 100:0} % glass") : "soldier";

    string? Describe(Component component) => component switch
    {
        // The own face is marked as soon as its file was read, which is another frame each time.
        Image when component.Owner.GetAbove<AvatarSelectDialog>() != null => null,
        Text { IsEmpty: false } text => MarkOf(text) + RichTextStripper.Strip(text.Value).Replace("\n", " / ", StringComparison.Ordinal),
        TextField { IsFocused: true } => Writing,
        Image { Sprite: { } sprite } when Emblems.TryGetValue(sprite, out string? emblem) => emblem,
        Image { Sprite: { } sprite } when Signs.TryGetValue(sprite, out string? name) || things.TryGetValue(sprite, out name) => $"<{name}>",
        Image { Fill: not FillMode.None } bar => string.Create(CultureInfo.InvariantCulture, $"{bar.FillAmount * 100:0} %"),
        Image { Sprite: not Icon } ground when MarkOf(ground) is { } mark => mark,
        SignalView => "(signal)",
        RawImage { Texture: { } picture } when component.Owner.Get<AvatarImage>() != null && faces.Find(picture) is { } face => $"(face {face})",
        Toggle toggle => toggle.Value ? "(on)" : "(off)",
        RadioButtonGroupTemplate option when option.Image!.Color == option.SelectedImageColor => "(chosen)",
        SimpleTabButton tab when tab.Text?.Color == tab.SelectedColor => "(open)",
        SidebarButton place when place.Bar!.Enabled => "(open)",
        _ => null,
    };
}
