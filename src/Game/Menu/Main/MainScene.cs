/*
 * Registers the main scene and builds its frame in one go: four canvases, the world behind the
 * menu, and the controller with the few parts it needs from the beginning, whose start-up then
 * adds the other screens over several frames.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>The menu as a scene. It is built at once with what covers it; <see cref="MainController"/> makes the rest.</summary>
public static class MainScene
{
    public static void Register() => Scenes.Register(SceneNames.Main, static _ => Build());

    public static void Build()
    {
        SceneObject overlays = AddCanvas("Overlays", CanvasOrder.Overlays);
        SceneObject sidebar = AddCanvas("Sidebar", CanvasOrder.Sidebar);
        SceneObject fullScreen = AddCanvas("FullScreen", CanvasOrder.FullScreen);
        // The controller sits on this canvas's object, because it finds the canvas with Require to
        // hide the open place.
        SceneObject menu = AddCanvas("Menu", CanvasOrder.Screens);
        MenuWorld.Add();
        menu.Add(new MainController
        {
            Notice = NotificationView.Add(fullScreen),
            Advertisement = Advertisement.Add(fullScreen),
            Overlays = overlays,
            FullScreen = fullScreen,
            Sidebar = Sidebar.Add(sidebar),
            Splash = SplashScreen.Add(fullScreen),
        });
    }

    static SceneObject AddCanvas(string name, int order) => new SceneObject(name).With(new Canvas { Order = order });
}
