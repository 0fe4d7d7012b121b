using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>The world's picture, until the world itself is there.</summary>
public sealed class MenuBackdrop : Component
{
    /// <summary>The first frames of a world bring it into graphics memory.</summary>
    const int FramesToSettle = 3;

    RawImage picture = null!;

    public static MenuBackdrop Add()
    {
        SceneObject root = new SceneObject("Backdrop").With(new Canvas { Order = CanvasOrder.Backdrop });
        RawImage picture = root.AddElement("Picture", Rectangle.Fill()).Add(new RawImage { TakesPointer = false });
        return root.Add(new MenuBackdrop { picture = picture });
    }

    /// <param name="view">A place of <c>assets/data/menu-world.json</c>.</param>
    public void Show(string view)
    {
        string path = $"pictures/menu/{view}.jpg";
        if (Owner.Active && Assets.Exists(path))
            picture.Texture = Assets.Load<Texture>(path);
    }

    public void HideWhenWorldIsSeen() => StartRoutine(Hide());

    public override void Update(float seconds) => picture.CutToFit();

    IEnumerator<Wait> Hide()
    {
        for (int frame = 0; frame < FramesToSettle; frame++)
            yield return Wait.Frame;
        Owner.Active = false;
    }
}
