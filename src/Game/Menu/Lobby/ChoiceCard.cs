using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>Cards among which something is chosen: seen from afar by a yellow edge and a check.</summary>
static class ChoiceCard
{
    /// <param name="mark">Shown while the card is the chosen one. It lies above what is added later when it is moved to the end.</param>
    /// <param name="cornerWidth">Of the corner with the check.</param>
    public static SceneObject AddChoiceCard(this SceneObject parent, string name, out SceneObject mark, float cornerWidth, float edge)
    {
        SceneObject card = parent.AddElement(name, Rectangle.Sized(0, 0, grow: 1));
        card.Add(new Image { Sprite = Shapes.Panel, Color = Colors.CardPointed });
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        card.Add(new Button { Colors = ButtonLook.CardStates });
        card.Add(new ButtonClickPlay());
        mark = card.AddChosenMark("Chosen", cornerWidth, edge);
        return card;
    }
}
