using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Menu;

namespace Quorvane.Zandrove.Friends;

/// <summary>The clan's place, which says that it isn't there yet.</summary>
public sealed class ClanController : TabController<ClanController>
{
    public static ClanController Add(SceneObject parent)
    {
        const float shadeEnd = 660;
        ClanController screen = parent.AddScreen(new ClanController());
        Image shade = screen.Owner.AddImage("Shade", Rectangle.Along(Side.Left, shadeEnd), Shades.Fade, Colors.Shade.WithAlpha(0.86f));
        (shade.Rectangle.Pivot, shade.Rectangle.Position, shade.Rectangle.Scale) = (new(1, 0.5f), default, new(-1, 1));
        screen.Owner.AddText("Title", Rectangle.At(Corner.BottomLeft, 110, 84, 900, 110), static () => LocalizedTerms.Menu.Clan, new TextStyle(104, FontWeight.Bold, 1.06f, -0.04f));
        screen.Owner.AddText("Text", Rectangle.At(Corner.BottomLeft, 114, 52, 900, 28), static () => LocalizedTerms.Common.ComingSoon, new TextStyle(20, FontWeight.Medium, 1.4f), Colors.TextCalm);
        return screen;
    }

    protected override void OnShow() => MenuWorld.Instance?.Show(MenuPlace.Play, []);

    protected override void OnHide()
    {
    }
}
