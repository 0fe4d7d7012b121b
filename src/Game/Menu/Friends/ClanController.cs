/*
 * Builds the clan screen from a shade, a title, a text and a button that leads to the friends
 * screen. Add makes all of it once, and showing it only switches the menu's scene to the lobby.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.Friends;

/// <summary>Those with whom one goes into every match, and the way to gather them. There is nothing to load.</summary>
public sealed class ClanController : TabController<ClanController>
{
    public static ClanController Add(SceneObject parent)
    {
        const float shadeHeight = 420, widestWindow = 4000;
        ClanController screen = parent.AddScreen(new ClanController());
        screen.Owner.AddShadeBelow(shadeHeight, widestWindow, Colors.Shade.WithAlpha(0.92f));
        screen.Owner.AddText("Title", Rectangle.At(Corner.BottomLeft, 110, 88, 700, 110), static () => LocalizedTerms.Menu.Clan, new TextStyle(104, FontWeight.Bold, 1.06f, -0.04f));
        TextStyle calm = new(20, FontWeight.Medium, 1.4f);
        screen.Owner.AddText("Text", Rectangle.At(Corner.BottomLeft, 114, 28, 490, 56), static () => LocalizedTerms.Menu.ClanText, calm, Colors.TextCalm).Wrap = true;
        ButtonEx gather = screen.Owner.AddButton("Gather", Rectangle.At(Corner.BottomRight, Space.Screen, 28, 300, 72), static () => LocalizedTerms.Lobby.PlayTogether, ButtonLook.Primary);
        // "with" makes a changed copy, so the shared button style stays as it is for other
        // buttons.
        gather.Text!.Style = TextStyles.Button with { Size = 22, Weight = FontWeight.Bold };
        // Both controllers are looked up at the click, not while the screen is built. Without a
        // MainController the whole chain is skipped, Forget included.
        gather.Clicked += static () => MainController.Instance?.Open(FriendsController.Instance!).Forget();
        return screen;
    }

    protected override void OnShow() => MenuWorld.Instance?.Show(MenuPlace.Lobby, []);

    protected override void OnHide()
    {
    }
}
