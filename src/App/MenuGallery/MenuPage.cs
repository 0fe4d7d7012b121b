using Quorvane.Engine;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.MenuGallery;

/// <summary>The whole menu as a page of the gallery, with one of its screens open and invented players.</summary>
sealed class MenuPage : Component
{
    readonly Action<MainController> open;

    MenuPage(Action<MainController> open) => this.open = open;

    /// <param name="name">Of the page; its scene is called "Gallery" and this.</param>
    /// <param name="profile">Made anew each time that the page opens. See <see cref="InventedServices.For"/>.</param>
    /// <param name="answer">Says what the server answers on this page.</param>
    /// <param name="open">Leads to the screen, once the menu stands.</param>
    public static void Add(string name, Func<FoxieMessage> profile, Action<InventedServices> answer, Action<MainController> open) => Scenes.Register(GalleryScene.SceneOf(name), _ =>
    {
        answer(InventedServices.For(profile()));
        AvatarImage.Loader ??= static async id => await FoxieVorn.Instance!.LoadImage(id) ?? [];
        MainScene.Build();
        new SceneObject("Page").Add(new MenuPage(open));
    });

    public override void Start() => Open().Forget();

    async Task Open()
    {
        await MainController.WhenReady();
        open(MainController.Instance!);
    }
}
