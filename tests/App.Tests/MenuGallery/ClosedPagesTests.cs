using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>What is left of a page that was closed.</summary>
public sealed class ClosedPagesTests
{
    /// <summary>They open most screens and dialogs of the menu.</summary>
    static readonly string[] pages =
    [
        "Friends", "Find players", "Friend requests", "Conversations", "Lobby", "Lobby maps", "Lobby invitation", "Inventory", "Craft", "Case", "Inspecting", "Medals", "Coins", "Gold", "Code",
        "Buying cases", "Market", "Market filter", "Thing on the market", "Buying an offer", "Selling an own thing", "Asking for a thing", "Own requests", "Trades", "Profile", "Face", "Notice",
    ];

    /// <summary>It would stay in memory, and do its work again and again for nobody.</summary>
    [Fact]
    public void Nothing_of_a_closed_page_goes_on_listening()
    {
        using var screen = new TestScreen("Gallery Play");
        Dictionary<string, int> before = CountListeners();
        Assert.Contains(before, static callback => callback.Value > 0);   // or nothing would be found below, either
        var forgotten = new List<string>();
        foreach (string page in pages)
        {
            Open(page);
            Dictionary<string, int> now = CountListeners();
            forgotten.AddRange(now.Where(callback => callback.Value > before.GetValueOrDefault(callback.Key)).Select(callback => $"\"{page}\" was closed and still listens to {callback.Key}."));
            before = now;
        }

        Assert.True(forgotten.Count == 0, string.Join('\n', forgotten));

        void Open(string page)
        {
            screen.World.Scenes.LoadNow($"Gallery {page}");
            screen.Until(static () => MainController.Instance != null && MainController.WhenReady().IsCompleted, 10);
            screen.Step(80);
        }

        Dictionary<string, int> CountListeners()
        {
            Open("Play");
            return new object[] { FoxieVorn.Instance!, InventoryManager.Instance }
                .SelectMany(static source => source.GetType().GetProperties().Where(static property => property.PropertyType.Name.StartsWith(nameof(VornCallback), StringComparison.Ordinal))
                    .Select(property => (property.Name, Callback: property.GetValue(source)!)))
                .ToDictionary(static callback => callback.Name, static callback => (int)callback.Callback.GetType().GetProperty(nameof(VornCallback.Listeners))!.GetValue(callback.Callback)!);
        }
    }
}
