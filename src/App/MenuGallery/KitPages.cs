/*
 * Registers gallery pages that show single pieces of the interface, such as notices and dialogs,
 * on a canvas of their own instead of in the whole menu. Add wraps each page: it installs the
 * invented services, fills the catalogue, builds the canvas with a background and attaches a
 * Filler. The Filler then calls the page's own method from Start, which may rely on friends and
 * item definitions being there.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>Parts that come up in several areas of the menu, and need its things and people.</summary>
static class KitPages
{
    public static void Register()
    {
        Add("Notices", ShowNotices);
        Add("Thing in a dialog", ShowDialog);
        // The canvas is ignored, as Dialogs.ShowError is given no place to draw in.
        Add("Failure", static _ => Dialogs.ShowError(
            LocalizedTerms.Errors.ConnectionLost, LocalizedTerms.Errors.ConnectionLostText, Icons.Globe, new DialogButton(static () => LocalizedTerms.Errors.Reconnect)));
    }

    /// <summary>
    /// The body runs each time the page opens, not at registration. InventedServices.For has to
    /// come before Fill, which needs FoxieVorn.Instance.
    /// </summary>
    static void Add(string name, Action<SceneObject> fill) => GalleryPages.Register(GalleryPages.Kit, name, () =>
    {
        InventedServices.For(InventedProfile.Make());
        InventedCatalogue.Fill();
        MenuPage.AddMenus(name);
        SceneObject canvas = new SceneObject("Canvas").With(new Canvas());
        canvas.AddElement("World", Rectangle.Fill()).Add(new RawImage { Texture = Assets.Load<Texture>("pictures/menu/play.jpg") }).CutToFit();
        canvas.Add(new Filler { Fill = fill });
    });

    static void ShowNotices(SceneObject canvas)
    {
        // The friends come from the profile that InventedServices.For has set directly, so there
        // is no wait for the log-in's answer.
        Friend[] friends = FoxieVorn.Instance!.GetFriends();
        InventoryItemDefinition sold = ZurInventory.Definitions[51001];
        Add(20, notice => notice.ShowFriendRequest(friends[4]));
        Add(100, notice => notice.ShowLobbyInvite(new LobbyInvite("1", friends[2], 0)));
        Add(180, notice => notice.ShowMessage(friends[1], "the tower again? really?"));
        Add(260, notice => notice.ShowTrade(sold, "You sold", "to Clara", 64.99m));

        // The notice's place starts 20 above its button: for y = 100 they lie at 80 and 100. The
        // button keeps its own notice and show, so a click repeats that one notice in the same
        // view.
        void Add(float y, Action<NotificationView> show)
        {
            NotificationView notice = NotificationView.Add(canvas.AddElement("Place", Rectangle.Along(Side.Top, 100, y - 20)));
            show(notice);
            canvas.AddPanel("Ground", Rectangle.At(Corner.TopLeft, 112, y, 120, Space.Control)).AddButton("Again", Rectangle.Fill(), "Again").Clicked += () => show(notice);
        }
    }

    static void ShowDialog(SceneObject canvas)
    {
        // The frame and its content are built first; only at the end does a BuyDialog on the
        // frame's root take over the close button and show it all.
        DialogFrame frame = canvas.AddDialogFrame("Buy", 800, 356, thingWidth: 340);
        frame.Thing!.Show(ZurInventory.Definitions[44003]);
        frame.Content.AddText("Title", Rectangle.Along(Side.Top, 38), static () => LocalizedTerms.Inventory.Buy, TextStyles.Screen);
        frame.Content.AddMoney("Price", Rectangle.At(Corner.Right, 0, 40, 0, 44), 34, FontWeight.Bold).ShowPrice(52.75m);
        SceneObject buttons = frame.Content.AddElement("Buttons", Rectangle.Along(Side.Bottom, 52));
        buttons.Add(new HorizontalLayout { Spacing = 10 });
        buttons.AddButton("Cancel", Rectangle.Sized(120, 0), static () => LocalizedTerms.Common.Cancel);
        buttons.AddButton("Buy", Rectangle.Sized(0, 0, grow: 1), static () => LocalizedTerms.Inventory.Buy, ButtonLook.Primary);
        frame.Root.Add(new BuyDialog { CloseButton = frame.Close }).Show();
    }

    /// <summary>
    /// Adds nothing to BaseDialog; it only gives the dialog a type that can be created here.
    /// </summary>
    sealed class BuyDialog : BaseDialog;

    /// <summary>Dialogs need a canvas that stands already.</summary>
    sealed class Filler : Component
    {
        public required Action<SceneObject> Fill { get; init; }

        public override void Start() => Fill(Owner);
    }
}
