/*
 * Builds one card at the top of a canvas and reuses it for each notice. Add makes two blocks of
 * elements in the same place, one for a player and one for a traded item, and the Show methods
 * fill the block they need. They all end in Begin, which switches to that block, forgets the last
 * click action and starts the passing anew. A caller that wants a click to lead somewhere
 * therefore calls SetClickAction after the Show method.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Menu;

/// <summary>
/// Tells over any screen what others have sent, and goes by itself. The next notice takes the place of the last one. A click leads to
/// what it says.
/// </summary>
public sealed class NotificationView : PassingView
{
    const float Width = 380;
    /// <summary>
    /// Also the width of the face, which makes it square, and the base of the left inset of both
    /// texts beside it.
    /// </summary>
    const float Height = 68;
    const float ThingHeight = 76;
    const float Top = 20;

    /// <summary>
    /// AddPerson and AddThing fill these fields before Add returns the view; a view made in another
    /// way would fail at its first notice.
    /// </summary>
    SceneObject person = null!;
    AvatarImage face = null!;
    Text personName = null!;
    Text personText = null!;
    SceneObject thing = null!;
    Image thingGlow = null!;
    Image thingPicture = null!;
    Image thingLine = null!;
    Text thingAbove = null!;
    Text thingName = null!;
    Text thingBelow = null!;
    PriceView price = null!;
    /// <summary>
    /// Null when a click does nothing but hide the notice.
    /// </summary>
    Action? clickAction;

    protected override float Stay => 4;

    protected override Vector2 Entrance => new(0, 20);

    /// <summary>At the upper edge of a canvas, hidden.</summary>
    public static NotificationView Add(SceneObject parent)
    {
        SceneObject root = parent.AddElement("Notice", Rectangle.At(Corner.Top, 0, Top, Width, Height));
        root.Add(new Image { Sprite = Shapes.PanelShadow, Color = Colors.Shadow, TakesPointer = false });
        root.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Night.WithAlpha(0.95f) });
        root.Add(new Mask { Radius = Shapes.PanelRadius });
        // The view joins the root only at the end, so AddPerson and AddThing get the root as an
        // argument and can't use Owner.
        var view = new NotificationView();
        view.AddPerson(root);
        view.AddThing(root);
        root.AddButton("Close", Rectangle.At(Corner.Right, Space.Tight, 0, 36, 36), "", ButtonLook.Quiet, Icons.Close).Clicked += view.Hide;   // Escape is for what the player opened
        var button = new Button { Colors = null };
        button.Clicked += view.Click;
        root.Add(button);
        root.Add(new ButtonClickPlay());
        root.Active = false;
        return root.Add(view);
    }

    public void ShowFriendRequest(VornPlayer friend) => ShowPerson(friend, LocalizedTerms.Notifications.FriendRequest, Colors.Accent);

    public void ShowNewFriend(VornPlayer friend) => ShowPerson(friend, LocalizedTerms.Notifications.FriendAccepted, Colors.Accent);

    public void ShowLobbyInvite(LobbyInvite invite)
    {
        ArgumentNullException.ThrowIfNull(invite);
        ShowPerson(invite.Player, LocalizedTerms.Notifications.LobbyInvite, Colors.Accent);
    }

    public void ShowMessage(VornPlayer friend, string text) => ShowPerson(friend, text, Colors.TextSoft);

    /// <summary>Something was sold or bought.</summary>
    /// <param name="above">What has happened to it.</param>
    /// <param name="below">Who stands on the other side.</param>
    public void ShowTrade(InventoryItemDefinition item, string above, string below, decimal paid)
    {
        ArgumentNullException.ThrowIfNull(item);
        Color color = item.GetColor();
        thingPicture.Sprite = ItemLook.Find(item.Id)?.Picture;
        // An item without a known picture keeps its glow, line and texts; only the image is
        // switched off.
        thingPicture.Enabled = thingPicture.Sprite != null;
        thingGlow.Color = color.WithAlpha(0.6f);
        thingLine.Color = color;
        (thingAbove.Value, thingName.Value, thingBelow.Value) = (above, item.ShownName(), below);
        price.ShowPrice(paid);
        Begin(thing, ThingHeight);
    }

    /// <summary>Leaves the tabs at the upper edge free.</summary>
    public void StandBelowTabs(bool areThere) => MoveTo(new(0, areThere ? -Top - Space.Control - Space.Medium : -Top));

    /// <summary>What a click on the notice that is shown now does.</summary>
    public void SetClickAction(Action? action) => clickAction = action;

    void ShowPerson(VornPlayer player, string text, Color color)
    {
        ArgumentNullException.ThrowIfNull(player);
        personName.Value = player.Name;
        (personText.Value, personText.Color) = (text, color);
        face.ShowAvatar(player);
        Begin(person, Height);
    }

    /// <summary>
    /// Expects the texts and pictures of the block to be filled already.
    /// </summary>
    void Begin(SceneObject shown, float height)
    {
        // Otherwise a click on this notice would run the action of the one before.
        clickAction = null;
        person.Active = shown == person;
        thing.Active = shown == thing;
        Rectangle.Height = height;
        Owner.SiblingIndex = int.MaxValue;
        // Ends a notice that may still be showing, so that this one gets its full time.
        Hide();
        Pass();
    }

    void Click()
    {
        // Taken before hiding and run after it: a notice that the action itself shows would
        // otherwise be hidden at once.
        Action? action = clickAction;
        Hide();
        action?.Invoke();
    }

    void AddPerson(SceneObject root)
    {
        // The 44 units kept free hold the Close button: 36 wide and 4 from the edge.
        person = root.AddElement("Person", Rectangle.Fill(new Edges(0, 0, 44, 0)));
        face = person.AddAvatar("Face", Rectangle.Along(Side.Left, Height));
        SceneObject frame = face.Owner.Parent!;
        // The face fills the end of the card without a frame of its own; the mask of the root
        // rounds the outer corners.
        frame.Require<Mask>().Radius = 0;
        frame.Require<Image>().Sprite = null;
        // In a height of 68 the name gets 68 - 34 - 12 = 22 and the text 68 - 14 - 34 = 20, so
        // they meet without overlapping.
        personName = person.AddText("Name", Rectangle.Fill(new Edges(Height + Space.Large, 34, 0, 12)), "", TextStyles.Row);
        personText = person.AddText("Text", Rectangle.Fill(new Edges(Height + Space.Large, 14, 0, 34)), "", TextStyles.Small with { Size = 14 });
        personName.Overflow = personText.Overflow = TextOverflow.Dots;
    }

    void AddThing(SceneObject root)
    {
        const float pictureWidth = 112;
        thing = root.AddElement("Thing", Rectangle.Fill(new Edges(0, 0, 44, 0)));
        SceneObject side = thing.AddElement("Side", Rectangle.Along(Side.Left, pictureWidth));
        // Cuts off the glow, which reaches 20 units beyond this side.
        side.Add(new Mask());
        thingGlow = side.AddImage("Glow", Rectangle.Fill(-20), Parts.Glow);
        thingPicture = side.AddImage("Picture", Rectangle.Fill(Space.Tight));
        thingPicture.KeepProportions = true;
        thingLine = side.AddImage("Line", Rectangle.Along(Side.Bottom, 4));
        SceneObject line = thing.AddElement("Line", Rectangle.Fill(new Edges(pictureWidth + Space.Medium, 0, 0, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        // The height is the sum of the three lines, 18 + 22 + 18; the width grows into what the
        // price leaves.
        SceneObject texts = line.AddElement("Texts", Rectangle.Sized(0, 58, grow: 1));
        texts.Add(new VerticalLayout());
        thingAbove = texts.AddText("Above", Rectangle.Sized(0, 18), "", TextStyles.Small, Colors.TextSoft);
        thingName = texts.AddText("Name", Rectangle.Sized(0, 22), "", TextStyles.Tab);
        thingBelow = texts.AddText("Below", Rectangle.Sized(0, 18), "", TextStyles.Small, Colors.TextSoft);
        thingAbove.Overflow = thingName.Overflow = thingBelow.Overflow = TextOverflow.Dots;
        price = line.AddMoney("Price", Rectangle.Fitted(), 17);
    }
}
