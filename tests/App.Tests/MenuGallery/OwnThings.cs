/*
 * Opens a gallery page for a test and replaces what the invented player owns. Open comes first, so
 * that Own has a current invented service to push through.
 */
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>A page of the gallery about things, and what the player owns there.</summary>
static class OwnThings
{
    public const string Rifle = "44003", Case = "301", Medal = "102", Music = "501", Knife = "71001";

    public static TestScreen Open(string page)
    {
        var screen = new TestScreen($"Gallery {page}");
        screen.Until(static () => InventoryController.Instance is { IsOpen: true }, 10);
        screen.Step(30);
        return screen;
    }

    /// <summary>
    /// A thing is written as id;definition;state, as in 1;44003;0. Without arguments the inventory
    /// becomes empty, and both balances are set to 0 in either case.
    /// </summary>
    public static void Own(params string[] things) => InventedServices.Current!.Push(new FoxieMessage(FoxieTypes.Profile)
    {
        [ProfileKeys.Id] = InventedProfile.Own,
        [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = things, [ProfileKeys.Balances] = new[] { "0", "0" } },
    });
}
