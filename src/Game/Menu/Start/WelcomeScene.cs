/*
 * Registers and builds the sign-in scene: the menu world, and a canvas with dialog and controller.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>The sign-in as a scene.</summary>
public static class WelcomeScene
{
    public static void Register() => Scenes.Register(SceneNames.Welcome, static _ => Build());

    public static void Build()
    {
        MenuWorld.Add();
        SceneObject canvas = new SceneObject("Welcome").With(new Canvas { Order = CanvasOrder.Screens });
        // The dialog looks for its controller upwards, so this belongs on the canvas.
        canvas.Add(new WelcomeController { LoginDialog = LoginDialog.Add(canvas) });
    }
}
