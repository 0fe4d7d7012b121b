/*
 * Draws a side as a large card and keeps its look in step with three facts: whether it is picked,
 * whether it is open, and whether the pointer is on it. Add builds the card, mirrored for the two
 * sides, and hooks up the two callbacks: a click on the card asks to pick it, its button asks to
 * join. The card decides neither; its user answers by calling SetPicked, which sets button,
 * padlock and goal. SetPicked and the pointer events then end in Light, which works out shade and
 * edge from the stored facts.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>One of the two sides to choose from: its fighters, its players, and the way in once it is picked.</summary>
sealed class SideCard : View, IPointerEnter, IPointerExit
{
    const float Width = 560;
    const float Height = 592;

    Image shade = null!;
    Image edge = null!;
    ButtonEx join = null!;
    /// <summary>
    /// Kept so that SetPicked can give the button its usual caption back after it has said that the
    /// player stays.
    /// </summary>
    Func<string> joinCaption = null!;
    Text goal = null!;
    /// <summary>
    /// The goal itself, remembered because the text on the card is replaced while the side is
    /// closed.
    /// </summary>
    string goalText = "";
    SceneObject padlock = null!;
    bool isPicked;
    bool isOpen;
    bool isPointedAt;

    public TeamSelectPlayersView Players { get; private set; } = null!;

    /// <param name="pick">The card was clicked.</param>
    /// <param name="confirm">Its button was clicked.</param>
    public static SideCard Add(SceneObject parent, Team side, Action pick, Action confirm)
    {
        // Decides every mirrored place below: Ct has its title at the left and its button at the
        // right, the other side the reverse.
        bool isCt = side == Team.Ct;
        SceneObject card = parent.AddElement($"{side}", Rectangle.At(isCt ? Corner.TopLeft : Corner.TopRight, 0, 0, Width, Height));
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        Image ground = card.AddImage("Ground", Rectangle.Fill(), null, side.Colors().Wide);
        // Lets the pointer meet the card on its whole surface, not just on its button.
        ground.TakesPointer = true;
        card.AddFacets(Width, Height, isCt ? 0 : 460);
        Image mate = card.AddImage("Mate", Rectangle.At(Corner.TopLeft, isCt ? 110 : -118, 96, 620, 620), MateOf(side), new Color(158, 158, 158));
        mate.KeepProportions = true;
        card.AddImage("Fighter", Rectangle.At(Corner.TopLeft, isCt ? -60 : -146, 18, 820, 820), FighterOf(side));
        card.AddShadeBelow(300, Width, Colors.Night.WithAlpha(0.66f));

        SceneObject title = card.AddElement("Title", Rectangle.At(isCt ? Corner.TopLeft : Corner.TopRight, 28, 22, Width - 56, 46));
        title.Add(new HorizontalLayout { Spacing = 14, Alignment = isCt ? Corner.Left : Corner.Right, Stretch = false });
        SceneObject padlock = title.AddImage("Lock", Rectangle.Sized(28, 28), Icons.Lock, Colors.Text).Owner;
        title.AddText("Name", Rectangle.Fitted(), () => isCt ? LocalizedTerms.Match.Defenders : LocalizedTerms.Match.Attackers, new TextStyle(40, FontWeight.Bold, 1.15f, -0.02f));
        Text goal = card.AddText("Goal", Rectangle.Along(Side.Top, 24, 70, margin: 28), "", new TextStyle(18, FontWeight.SemiBold, 1.3f), null, isCt ? Corner.Left : Corner.Right);

        TeamSelectPlayersView players = TeamSelectPlayersView.Add(card, isCt ? Corner.BottomLeft : Corner.BottomRight);
        // Added after the pictures and the players but before the button and the edge, so that it
        // is meant to darken the former and not the latter.
        Image shade = card.AddImage("Shade", Rectangle.Fill(), null, Color.Black);
        Func<string> joinCaption = () => isCt ? LocalizedTerms.Match.JoinDefenders : LocalizedTerms.Match.JoinAttackers;
        ButtonEx join = card.AddButton(
            "Join", Rectangle.At(isCt ? Corner.BottomRight : Corner.BottomLeft, Space.Screen, Space.Screen, 228, 52), joinCaption, ButtonLook.Primary);
        join.Text!.Style = new TextStyle(17, FontWeight.SemiBold, 1.2f);
        join.Clicked += confirm;
        Image edge = card.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 4), side.Colors().Light);
        card.Add(new Button { Colors = null }).Clicked += pick;
        card.Add(new ButtonClickPlay());
        return card.Add(new SideCard { shade = shade, edge = edge, join = join, joinCaption = joinCaption, goal = goal, padlock = padlock, Players = players });
    }

    /// <summary>
    /// Goes through the same two methods as Add, so the textures read here are those the card will
    /// use.
    /// </summary>
    public static void ReadPicturesAhead(Team side)
    {
        FighterOf(side).Texture.ReadAhead();
        MateOf(side).Texture.ReadAhead();
    }

    /// <summary>
    /// Stores the text as well as showing it, since SetPicked writes the line anew from the stored
    /// one.
    /// </summary>
    public void SetGoal(string text) => goal.Value = goalText = text;

    /// <param name="open">The player may join it.</param>
    /// <param name="own">The player is on it already.</param>
    public void SetPicked(bool picked, bool open, bool own)
    {
        (isPicked, isOpen) = (picked, open);
        // The way in exists only on the picked card, so at most one button shows while one side is
        // picked.
        join.Owner.Active = picked;
        // On the player's own side there is nothing to join, so the button offers to stay.
        join.Text!.Follow(own ? static () => LocalizedTerms.Match.Stay : joinCaption);
        // A picked card never shows the padlock, even if the side is closed. The goal line below
        // follows the padlock, so both tell the same.
        padlock.Active = !open && !picked;
        goal.Value = padlock.Active ? LocalizedTerms.Match.SideTaken : goalText;
        Light();
    }

    void IPointerEnter.OnPointerEnter(PointerData pointer)
    {
        isPointedAt = true;
        Light();
    }

    void IPointerExit.OnPointerExit(PointerData pointer)
    {
        isPointedAt = false;
        Light();
    }

    /// <summary>
    /// Ct has its own picture, and any other value of the side gets that of Tr.
    /// </summary>
    static PictureSprite FighterOf(Team side) => Assets.Load<PictureSprite>($"pictures/interface/side_{(side == Team.Ct ? "ct" : "tr")}.png");

    static PictureSprite MateOf(Team side) => Assets.Load<PictureSprite>($"pictures/interface/side_{(side == Team.Ct ? "ct" : "tr")}_mate.png");

    /// <summary>A side that can be picked answers the mouse, or it would look like a mere picture.</summary>
    void Light()
    {
        // A picked card is fully lit already and a closed one must not look clickable, so only an
        // open, unpicked card answers the pointer.
        bool invites = isOpen && isPointedAt && !isPicked;
        // From lightest to darkest: picked 0, pointed at 0.06, open 0.2, closed 0.5. An open card
        // at 0.2 thus brightens to 0.06 under the pointer and to 0 once picked.
        shade.Color = Color.Black.WithAlpha(isPicked ? 0 : invites ? 0.06f : isOpen ? 0.2f : 0.5f);
        edge.Enabled = isPicked || invites;
        // Replaces only the opacity and keeps the side's colour: full for the picked card, half
        // for a mere invitation.
        edge.Color = edge.Color.WithAlpha(isPicked ? 1 : 0.5f);
    }
}
