using Quorvane.Zandrove.Tools;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.App.Tests.MatchGallery;

public class MenuPagesTests
{
    /// <summary>One after the other in one window, as a visitor sees them: each begins with the same player, whatever the last one said.</summary>
    [Fact]
    public void Every_page_of_the_menu_opens_without_errors()
    {
        using var screen = new TestScreen("Gallery Notices");
        foreach (string page in GalleryPages.Groups.Where(static group => group.Key is not ("Match" or GalleryPages.Kit)).SelectMany(static group => group))
        {
            screen.World.Scenes.Load(GalleryPages.SceneOf(page));
            screen.Until(() => screen.World.Scenes.Active.Name == GalleryPages.SceneOf(page), 5);
            screen.Step(60);
            screen.World.Canvases.Paint();
            Assert.Equal("Anna", FoxieVorn.Instance!.Profile.GetText(ProfileKeys.Name));
        }
    }
}
