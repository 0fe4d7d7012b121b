using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>The world's picture, until the world itself is there.</summary>
public sealed class MenuBackdrop : Component
{
    /// <summary>What is seen first after the start; its picture would come a moment after it.</summary>
    const string FirstView = "play";

    /// <summary>Nobody stands in the game's own pictures: who stands in the world comes softly.</summary>
    const float SecondsToFade = 0.25f;

    /// <summary>The first view with the player's soldier, for who comes back from a match.</summary>
    static readonly Slot<Texture> Kept = new();

    RawImage picture = null!;
    CanvasGroup look = null!;

    /// <summary>It takes the place of the one that is shown when it can be seen: without any, all of the world would have to be there in one frame.</summary>
    Texture? next;

    /// <summary>Nothing of the world is seen behind it.</summary>
    public bool HidesWorld => Owner.Active && look.Alpha == 1;

    public static MenuBackdrop Add()
    {
        SceneObject root = new SceneObject("Backdrop").With(new Canvas { Order = CanvasOrder.Backdrop });
        RawImage picture = root.AddElement("Picture", Rectangle.Fill()).Add(new RawImage { TakesPointer = false });
        FindPicture(FirstView)?.ReadAhead();
        return root.Add(new MenuBackdrop { picture = picture, look = root.Add(new CanvasGroup()) });
    }

    /// <summary>Stands in the first view's place in the next menu.</summary>
    public static void KeepFirstView(Texture picture)
    {
        World.Current.Destroy(Kept.Value);
        Kept.Value = picture;
        World.Current.Drawing.Prepare(picture);   // the next menu begins with it
    }

    /// <param name="view">A place of <c>assets/data/menu-world.json</c>.</param>
    public void Show(string view)
    {
        if (!Owner.Active || FindPicture(view) is not { } known)
            return;
        known.ReadAhead();
        next = known;
        if (picture.Texture == null)
            ShowNext();
    }

    public void HideWhenWorldIsSeen() => StartRoutine(Hide());

    public override void Update(float seconds)
    {
        if (next != null && World.Drawing.IsReady(next))
            ShowNext();
        picture.CutToFit();
    }

    void ShowNext()
    {
        (picture.Texture, next) = (next, null);
        picture.CutToFit();   // it may be of another shape than the last
    }

    static Texture? FindPicture(string view)
    {
        if (view == FirstView && Kept.Value is { } kept)
            return kept;
        Texture? found = Assets.LoadIfExists<PictureSprite>($"pictures/menu/{view}.jpg")?.Texture;
        found?.IsOpaque = true;   // so that the world behind it is prepared little by little
        return found;
    }

    IEnumerator<Wait> Hide()
    {
        do
            yield return Wait.Frame;
        while (!World.Drawing.IsPrepared);
        for (float passed = 0; passed < SecondsToFade; passed += World.Clock.FrameTime)
        {
            look.Alpha = 1 - (passed / SecondsToFade);
            yield return Wait.Frame;
        }

        Owner.Active = false;
    }
}
