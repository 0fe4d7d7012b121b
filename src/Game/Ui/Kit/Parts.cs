/*
 * Builds the basic pieces of a screen as small trees of objects: panels, pictures, texts, buttons,
 * sliders, text fields and scrolling columns. AddElement makes the bare object with its place, and
 * the other builders hang images, layouts and children on it and give back the piece a caller goes
 * on with. Overloads that take a function for their words build the plain version first and then
 * let its text follow the function. Nothing is remembered between calls; SetWrong finds the edge
 * that AddTextField made by its name.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Kit;

/// <summary>Adds the usual parts of a screen below an object, in the game's look. Each is an ordinary object afterwards.</summary>
public static partial class Parts
{
    /// <summary>
    /// AddTextField names the red edge with this and SetWrong looks it up by it, so both must keep
    /// using the constant.
    /// </summary>
    const string WrongEdge = "Wrong";

    /// <summary>
    /// With gives back the object and Add gives back the component, so a chain of calls can end in
    /// whichever the caller needs.
    /// </summary>
    public static SceneObject AddElement(this SceneObject parent, string name, Rectangle place) =>
        new SceneObject(name, parent).With(place);

    /// <summary>A dark ground for other things, with a soft edge against the bright world.</summary>
    public static SceneObject AddPanel(this SceneObject parent, string name, Rectangle place, Color? color = null)
    {
        SceneObject panel = parent.AddElement(name, place);
        panel.Add(new Image { Sprite = Shapes.Panel, Color = color ?? Colors.Panel });
        return panel;
    }

    /// <summary>
    /// The picture lets the pointer through, so an image laid over a button does not take its
    /// clicks. Without a sprite it is a plain area of its colour, as lines and bars use it.
    /// </summary>
    public static Image AddImage(this SceneObject parent, string name, Rectangle place, Sprite? sprite = null, Color? color = null) =>
        parent.AddElement(name, place).Add(new Image { Sprite = sprite, Color = color ?? Color.White, TakesPointer = false });

    public static Text AddText(
        this SceneObject parent, string name, Rectangle place, string text, TextStyle? style = null, Color? color = null, Corner alignment = Corner.Left)
    {
        Text made = new(text, style ?? TextStyles.Body, color ?? Colors.Text, alignment) { TakesPointer = false };
        return parent.AddElement(name, place).Add(made);
    }

    /// <summary>A text that follows the player's language.</summary>
    public static Text AddText(
        this SceneObject parent, string name, Rectangle place, Func<string> text, TextStyle? style = null, Color? color = null, Corner alignment = Corner.Left) =>
        parent.AddText(name, place, "", style, color, alignment).Follow(text);

    public static ButtonEx AddButton(
        this SceneObject parent, string name, Rectangle place, string caption, ButtonLook? look = null, Icon? icon = null) =>
        parent.AddButton(name, place, new ButtonEx(), caption, look, icon);

    /// <summary>A button whose caption follows the player's language.</summary>
    public static ButtonEx AddButton(
        this SceneObject parent, string name, Rectangle place, Func<string> caption, ButtonLook? look = null, Icon? icon = null)
    {
        ButtonEx button = parent.AddButton(name, place, caption(), look, icon);
        // AddButton makes no text for an empty caption. If the function gives "" at this moment,
        // nothing is found here and the button stays without a caption. Inactive objects count
        // too, because screens are built while hidden.
        button.Owner.GetBelow<Text>(includeInactive: true)?.Follow(caption);
        return button;
    }

    /// <summary>
    /// A button of a class of its own. Its caption is a child called "Caption", its icon one called "Icon". It has the
    /// click sound, unless something else on it plays one.
    /// </summary>
    public static T AddButton<T>(
        this SceneObject parent, string name, Rectangle place, T button, string caption, ButtonLook? look = null, Icon? icon = null, bool hasClickSound = true)
        where T : ButtonEx
    {
        look ??= ButtonLook.Normal;
        SceneObject item = parent.AddElement(name, place);
        item.Add(new Image { Sprite = Shapes.Control, Color = look.Fill });
        // The layout sits on an inner object because the caller's place fixes the size of the
        // button. AddFittedButton has it on the button itself, whose width comes from the
        // contents.
        SceneObject content = item.AddElement("Content", Rectangle.Fill(new Edges(Space.Small, 0)));
        content.Add(new HorizontalLayout { Alignment = Corner.Center, Spacing = Space.Small, Stretch = false });
        if (icon != null)
            button.Icon = content.AddImage("Icon", Rectangle.Sized(18, 18), icon, look.Text);
        // With no caption there is no text object at all, so an icon alone stands exactly in the
        // middle.
        if (caption.Length > 0)
            content.AddText("Caption", Rectangle.Fitted(), caption, TextStyles.Button, look.Text).Overflow = TextOverflow.Dots;
        button.Colors = look.States;
        button.CaptionColors = look.Captions;
        // Icon and colours are set before the button joins the object, so it never stands there
        // without them.
        item.Add(button);
        if (hasClickSound)
            item.Add(new ButtonClickPlay());
        return button;
    }

    /// <summary>A button that is as wide as its caption. The lower it is, the smaller are its letters.</summary>
    public static ButtonEx AddFittedButton(
        this SceneObject parent, string name, string caption, ButtonLook? look = null, Icon? icon = null, float height = Space.Control)
    {
        look ??= ButtonLook.Normal;
        // The lowest heights are tested first: 32 gives letters of 13, a height from 36 to just
        // below Space.Control gives 14, and Space.Control or more gives 15 with a padding of 18.
        var (padding, size) = height < 36 ? (Space.Medium, 13) : height < Space.Control ? (Space.Large, 14) : (18, 15);
        SceneObject item = parent.AddElement(name, new Rectangle { SizeDelta = new(0, height), FitWidth = true });
        item.Add(new Image { Sprite = Shapes.Control, Color = look.Fill });
        item.Add(new HorizontalLayout { Padding = new Edges(padding, 0), Spacing = Space.Small, Alignment = Corner.Center, Stretch = false });
        var button = new ButtonEx { Colors = look.States, CaptionColors = look.Captions };
        if (icon != null)
            button.Icon = item.AddImage("Icon", Rectangle.Sized(18, 18), icon, look.Text);
        item.AddText("Caption", Rectangle.Fitted(), caption, TextStyles.Button with { Size = size }, look.Text).Overflow = TextOverflow.Dots;
        item.Add(button);
        item.Add(new ButtonClickPlay());
        return button;
    }

    /// <summary>The same, with a caption that follows the player's language.</summary>
    public static ButtonEx AddFittedButton(
        this SceneObject parent, string name, Func<string> caption, ButtonLook? look = null, Icon? icon = null, float height = Space.Control)
    {
        ButtonEx button = parent.AddFittedButton(name, caption(), look, icon, height);
        // AddFittedButton makes its text even for an empty caption, so unlike in AddButton there
        // is one to follow.
        button.Text!.Follow(caption);
        return button;
    }

    /// <summary>A line with a handle. It should be about 24 high.</summary>
    public static Slider AddSlider(this SceneObject parent, string name, Rectangle place, float min, float max, float value, bool wholeNumbers = false)
    {
        const float handleSize = 20;
        SceneObject item = parent.AddElement(name, place);
        // Nothing to see, but it takes the pointer over the whole height, not just on the thin
        // track.
        item.Add(new Image { Color = Color.Clear });
        SceneObject track = item.AddElement("Track", Rectangle.Between(new(0, 0.5f), new(1, 0.5f)));
        // The track is 20 shorter than the slider, 10 at each end. A handle centred on an end of
        // the track, half of it 10 wide, still lies within the slider.
        track.Get<Rectangle>()!.SizeDelta = new(-handleSize, 4);
        track.Add(new Image { Sprite = RoundedShape.Pill, Color = Colors.Chosen });
        Image fill = track.AddImage("Fill", Rectangle.Fill(), RoundedShape.Pill, Colors.Text);
        Image handle = track.AddImage("Handle", Rectangle.At(Corner.Center, 0, 0, handleSize, handleSize), RoundedShape.Pill, Colors.Text);
        // Initialisers run in the order written, so the value arrives when the range and the
        // rounding are already set.
        return item.Add(new Slider
        {
            Min = min,
            Max = max,
            WholeNumbers = wholeNumbers,
            Value = value,
            FillArea = fill.Rectangle,
            Handle = handle.Rectangle,
            Target = handle,
            Colors = ButtonLook.ChosenStates,
        });
    }

    public static TextField AddTextField(this SceneObject parent, string name, Rectangle place, string placeholder = "")
    {
        SceneObject item = parent.AddElement(name, place);
        item.Add(new Image { Sprite = Shapes.Control, Color = Colors.Sunken });
        item.AddImage("Edge", Rectangle.Fill(), new RoundedShape(Shapes.ControlRadius, outline: 1), Colors.Line);
        Image wrong = item.AddImage(WrongEdge, Rectangle.Fill(), Shapes.ControlOutline, Colors.Danger);
        wrong.Owner.Active = false;
        Image focus = item.AddImage("Focus", Rectangle.Fill(), Shapes.ControlOutline, Colors.Accent);
        // Holds the text away from the edges, and its mask cuts what is too long. Hint and text
        // fill the same room, so typed words begin where the hint stood.
        SceneObject room = item.AddElement("Room", Rectangle.Fill(new Edges(Space.Medium, 0)));
        room.Add(new Mask());
        Text hint = room.AddText("Placeholder", Rectangle.Fill(), placeholder, TextStyles.Body, Colors.TextFaint);
        Text text = room.AddText("Text", Rectangle.Fill(), "");
        return item.Add(new TextField
        {
            Content = text,
            Placeholder = hint,
            FocusEdge = focus,
            SelectionColor = Colors.Accent.WithAlpha(0.35f),
            Colors = null,
        });
    }

    /// <summary>A text field whose placeholder follows the player's language.</summary>
    public static TextField AddTextField(this SceneObject parent, string name, Rectangle place, Func<string> placeholder)
    {
        // The field starts with an empty hint, which exists all the same, so it can be given its
        // words on the next line.
        TextField field = parent.AddTextField(name, place);
        field.Placeholder!.Follow(placeholder);
        return field;
    }

    /// <summary>Gives the field a red edge for as long as nothing can be done with what stands in it.</summary>
    public static void SetWrong(this TextField field, bool isWrong)
    {
        // Only looks for the edge by name. A field that was not made by AddTextField may have
        // none, and then nothing happens.
        if (field.Owner.FindChild(WrongEdge) is { } edge)
            edge.Active = isWrong;
    }

    /// <summary>What a scrolling column keeps free at its right.</summary>
    public const float ListBarRoom = 8;

    /// <summary>A column that scrolls. Add rows to the result's <see cref="ScrollArea.Content"/>.</summary>
    public static ScrollArea AddScrollList(this SceneObject parent, string name, Rectangle place, float spacing = Space.Tight)
    {
        // The bar takes what is left of the free room after a gap of Space.Tight, so it does not
        // touch the rows.
        const float barWidth = ListBarRoom - Space.Tight;
        SceneObject item = parent.AddElement(name, place);
        item.Add(new Image { Color = Color.Clear });
        SceneObject content = item.AddElement("Content", Rectangle.Along(Side.Top, 0));
        // The height starts at 0 and grows with the rows, while the column hangs from the upper
        // edge.
        content.Get<Rectangle>()!.FitHeight = true;
        content.Add(new VerticalLayout { Spacing = spacing, Padding = new Edges(0, 0, ListBarRoom, 0) });
        // The strip that takes the pointer is three times as wide as the bar. The bar keeps two of
        // these parts free at its left, so it looks thin but is easy to catch.
        SceneObject way = item.AddElement("Way", Rectangle.Along(Side.Right, 3 * barWidth));
        way.Add(new Image { Color = Color.Clear });
        Image bar = way.AddImage("Bar", Rectangle.Fill(new Edges(2 * barWidth, 0, 0, 0)), RoundedShape.Pill, Colors.Chosen);
        ScrollArea area = item.Add(new ScrollArea { Content = content.Get<Rectangle>(), Bar = bar.Rectangle });
        // The bar's component needs the finished area, so it is added after it.
        way.Add(new ScrollBar { Area = area });
        return area;
    }
}
