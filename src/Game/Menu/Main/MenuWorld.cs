using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Menu;

/// <summary>The world behind the menu.</summary>
public sealed class MenuWorld : Component
{
    static readonly SharedComponent<MenuWorld> Shared = new();

    RawImage picture = null!;

    /// <summary>Null in a match, and in a screen that is shown alone.</summary>
    public static MenuWorld? Instance => Shared.Current;

    public static MenuWorld Add()
    {
        SceneObject root = new SceneObject("World").With(new Canvas { Order = CanvasOrder.Backdrop });
        root.Add(new Image { Color = Colors.Night, TakesPointer = false });
        RawImage picture = root.AddElement("Picture", Rectangle.Fill()).Add(new RawImage { Texture = LevelCatalog.Get("observatory").FullScreenImage, TakesPointer = false });
        return root.Add(new MenuWorld { picture = picture });
    }

    public override void OnCreated() => Shared.Store(this);

    /// <summary>The camera glides there. Nobody in <paramref name="people"/>: the player's own soldier stands there alone.</summary>
    public void Show(MenuPlace place, ReadOnlySpan<MenuSoldier> people)
    {
    }

    public override void Update(float seconds) => picture.CutToFit();

    public override void OnDestroyed() => Shared.Forget(this);
}
