using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>The whole menu as a page of the gallery, with one of its screens open and invented players.</summary>
sealed class MenuPage : Component
{
    /// <summary>Kept free on all machines. At the usual one a game that runs beside the gallery would answer, and tell its ping.</summary>
    const int PortOfNobody = 9;

    readonly Action<MainController> open;

    MenuPage(Action<MainController> open) => this.open = open;

    /// <param name="name">Of the page; its scene is called "Gallery" and this.</param>
    /// <param name="profile">Made anew each time that the page opens. See <see cref="InventedServices.For"/>.</param>
    /// <param name="answer">Says what the server answers on this page.</param>
    /// <param name="open">Leads to the screen, once the menu stands.</param>
    /// <param name="group">In the gallery's list: the name of an area.</param>
    public static void Add(string name, Func<FoxieMessage> profile, Action<InventedServices> answer, Action<MainController> open, string group = "Menu") => GalleryPages.Register(group, name, () =>
    {
        RegionCatalog.UseServer("127.0.0.1", PortOfNobody);
        answer(InventedServices.For(profile()));
        AvatarImage.Loader ??= static async id => await FoxieVorn.Instance!.LoadImage(id) ?? [];
        MainScene.Build();
        AddMenus(name);
        new SceneObject("Page").Add(new MenuPage(open));
    });

    /// <summary>The gallery's own button, where the sidebar is free.</summary>
    internal static void AddMenus(string page)
    {
        SceneObject menus = new SceneObject("Pages").With(new Canvas { Order = CanvasOrder.Dialogs - 1 });
        GalleryScene.AddPageMenu(menus, page, Rectangle.At(Corner.Left, 2, -76, 80, 34));
    }

    public override void Start() => Open().Forget();

    async Task Open()
    {
        await MainController.WhenReady();
        open(MainController.Instance!);
    }
}
