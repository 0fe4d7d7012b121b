/*
 * Builds the face, the name and the level display from plain elements, and returns the pieces that
 * a caller has to fill or listen to. Nothing here reads the player's data: ShortProfileView and
 * PlayerLevelView write it in later.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Profile;

/// <summary>What Play and the profile show of the player alike.</summary>
static class ProfileParts
{
    /// <summary>The face in a frame of the own colour. A click changes it.</summary>
    public static (AvatarImage Face, Button Button) AddFace(SceneObject parent, Rectangle place)
    {
        const float edge = 3;
        SceneObject item = parent.AddElement("Face", place);
        // Reaches 3 beyond the face on every side. The radius grows by the same 3, so that the
        // frame is equally thick round the corners.
        item.AddImage("Frame", Rectangle.Fill(-edge), new RoundedShape(Shapes.PanelRadius + edge), Colors.Accent);
        AvatarImage face = item.AddAvatar("Picture", Rectangle.Fill());
        face.Owner.Parent!.Require<Mask>().Radius = Shapes.PanelRadius;
        // Cannot be seen, but gives the whole square something for the pointer to hit.
        item.Add(new Image { Color = Color.Clear });
        Image light = item.AddImage("Pointed", Rectangle.Fill(), Shapes.Panel, Colors.Text.WithAlpha(0.25f));
        CardButton button = item.Add(new CardButton { Colors = null, Edge = light });
        item.Add(new ButtonClickPlay());
        return (face, button);
    }

    /// <summary>A name that a click changes.</summary>
    /// <param name="mostWidth">Names may be long.</param>
    public static (Text Name, Button Button) AddName(SceneObject parent, Rectangle place, TextStyle style, float mostWidth, bool hasPen)
    {
        SceneObject line = parent.AddElement("Name line", place);
        line.Add(new HorizontalLayout { Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        SceneObject item = line.AddElement("Name", Rectangle.Fitted());
        Text name = item.Add(new Text("", style, Colors.Text, Corner.Left));
        // Long names are fitted between the size of the style and 17, so a style smaller than 17
        // makes no sense here.
        item.Add(new FittingText { Style = style, LeastSize = 17, MostWidth = () => mostWidth });
        // Sits on the line, which holds both name and pen, while its colours go to the name alone.
        Button button = line.Add(new Button { Colors = ButtonLook.ChosenStates, Target = name });
        line.Add(new ButtonClickPlay());
        // The pen has to take the pointer itself, or a click on it would miss the button of the
        // line.
        if (hasPen)
            line.AddImage("Pen", Rectangle.Sized(20, 20), Icons.Edit, Colors.Text.WithAlpha(0.7f)).TakesPointer = true;
        return (name, button);
    }

    /// <param name="bar">Where the way to the next level is shown, or the button for the medal.</param>
    /// <param name="ground">Of the bar.</param>
    /// <param name="experience">Where it stands in numbers.</param>
    public static PlayerLevelView AddLevel(SceneObject column, Rectangle bar, Rectangle experience, Image icon, Text number, Color ground, Text? rank = null, Corner alignment = Corner.Left)
    {
        const float claimHeight = 36, gap = 2;
        SceneObject way = column.AddImage("Way", bar, Shapes.Small, ground).Owner;
        way.Add(new Mask { Radius = 2 });
        Image progress = way.AddImage("Progress", Rectangle.Fill(), null, Colors.Accent);
        progress.Fill = FillMode.FromLeft;
        Text xp = column.AddText("Experience", experience, "", TextStyles.Small with { Weight = FontWeight.SemiBold, EvenDigits = true }, null, alignment);
        // Needed because PlayerLevelView.Refresh writes a colour tag into this text.
        xp.Markup = true;
        // Position.Y is negative below the top edge, and Along wants the distance downwards, hence
        // the minus. The button so covers the place of the bar, and stays hidden until
        // PlayerLevelView.Refresh finds a medal to claim.
        ButtonEx claim = column.AddButton("Claim", Rectangle.Along(Side.Top, claimHeight, -bar.Position.Y + gap), static () => LocalizedTerms.Medals.Claim, ButtonLook.Primary, Icons.Medal);
        claim.Owner.Active = false;
        icon.KeepProportions = true;
        return column.Add(new PlayerLevelView
        {
            IconImage = icon,
            LevelIdText = number,
            LevelNameText = rank,
            XpText = xp,
            ProgressImage = progress,
            ProgressLayout = way,
            GetVeteranMedalButton = claim,
        });
    }
}
