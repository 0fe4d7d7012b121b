/*
 * Builds the button and slides its pattern of facets sideways. Entering and leaving with the
 * pointer only set a flag; Update turns it into a progress from 0 to 1 and that into a position,
 * so the movement can turn round midway without a jump. A click passes from the inner Button
 * through the view to Clicked.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>The largest button of the game. Its facets move a little under the pointer.</summary>
public sealed class PlayButton : View, IPointerEnter, IPointerExit
{
    const float Way = 4;

    static readonly TextStyle Letters = new(44, FontWeight.Bold, 1.18f, -0.02f);

    Rectangle facets = null!;
    bool isPointed;
    float moved;

    [NotCloned]
    public Action? Clicked { get; set; }

    /// <summary>
    /// The facets are made for the SizeDelta of the place, so it must hold the real size, such as
    /// the 320 by 92 that PlayController gives.
    /// </summary>
    public static PlayButton Add(SceneObject parent, Rectangle place)
    {
        (float width, float height) = (place.SizeDelta.X, place.SizeDelta.Y);
        SceneObject item = parent.AddElement("Play", place);
        item.Add(new Mask { Radius = Shapes.PanelRadius });
        item.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Accent });
        // The pattern is 8 wider than the button, to have some to spare for its way of 4.
        RawImage pattern = item.AddFacets(width + (2 * Way), height, 240);
        pattern.Rectangle.OffsetMin = new(-2 * Way, 0);
        SceneObject line = item.AddElement("Line", Rectangle.Fill());
        line.Add(new HorizontalLayout { Spacing = Space.Large, Alignment = Corner.Center, Stretch = false });
        line.AddImage("Icon", Rectangle.Sized(36, 36), Icons.Play, Colors.OnAccent);
        line.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.Play.Start, Letters, Colors.OnAccent);
        var view = new PlayButton { facets = pattern.Rectangle };
        var button = new Button { Colors = ButtonLook.ChosenStates };
        // Clicked is read at the click, so it may be set after Add, as PlayController does in
        // Init.
        button.Clicked += () => view.Clicked?.Invoke();
        item.Add(button);
        item.Add(new ButtonClickPlay());
        return item.Add(view);
    }

    void IPointerEnter.OnPointerEnter(PointerData pointer) => isPointed = true;

    void IPointerExit.OnPointerExit(PointerData pointer) => isPointed = false;

    public override void Update(float seconds)
    {
        float wanted = isPointed ? 1 : 0;
        // Comparing exactly works, because Clamp ends on 0 or 1 itself; a button at rest does no
        // more than this.
        if (moved == wanted)
            return;
        // The full way takes Motion.Open seconds. If the pointer leaves at 0.3, the way back takes
        // only 0.3 of that.
        moved = Math.Clamp(moved + ((isPointed ? seconds : -seconds) / Motion.Open), 0, 1);
        facets.Position = facets.Position with { X = (Way * Motion.Arrive(moved)) - Way };
    }
}
