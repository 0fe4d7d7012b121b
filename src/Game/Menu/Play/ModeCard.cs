/*
 * Builds a card whose picture, shade, emblem, name and description lie over each other under one
 * rounded mask. Add returns the button and not the ModeCard, so that the caller can listen to
 * clicks. The ModeCard stays on the same object, where it cuts the picture to fit in each frame
 * and loads the textures early when asked.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;

namespace Quorvane.Zandrove.Menu;

/// <summary>One mode as a picture of it, with a sentence about it.</summary>
public sealed class ModeCard : View
{
    const float Margin = 24;

    static readonly TextStyle NameStyle = TextStyles.Name with { Size = 38 };

    RawImage picture = null!;

    public static PictureSprite EmblemOf(string mode) => Assets.Load<PictureSprite>(GameMode.EmblemPathOf(mode));

    /// <summary>Takes its share of a row.</summary>
    public static Button Add(SceneObject row, string mode)
    {
        // The object is named after the mode, and ReadAhead takes the mode from that name again:
        // another name here would make it look for the wrong emblem.
        SceneObject card = row.AddElement(mode, Rectangle.Sized(0, 0, grow: 1));
        card.Add(new Mask { Radius = Shapes.PanelRadius });
        card.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Card });
        // A mode without such a picture gets no texture, and the card is built all the same.
        RawImage picture = card.AddElement("Picture", Rectangle.Fill())
            .Add(new RawImage { Texture = Assets.LoadIfExists<PictureSprite>($"pictures/menu/card{mode}.jpg")?.Texture, TakesPointer = false });
        card.AddShadeBelow(270, 600, Colors.Shade.WithAlpha(0.94f));
        GameMode shown = GameModeResources.Load(mode);
        SceneObject words = card.AddElement("Words", Rectangle.Along(Side.Bottom, 196, Margin, Margin));
        words.AddImage("Emblem", Rectangle.At(Corner.TopLeft, -4, 0, 56, 56), EmblemOf(mode));
        SceneObject title = words.AddElement("Title", Rectangle.Along(Side.Top, 48, 60));
        Text name = title.AddText("Name", Rectangle.At(Corner.Left, 0, 0, 0, 48), () => shown.LocalizedName, NameStyle);
        // The row decides how wide the card is, so the width is asked for through a function
        // instead of being fixed here.
        name.Owner.Add(new FittingText { Style = NameStyle, LeastSize = 20, MostWidth = () => title.Require<Rectangle>().Width });
        Text text = words.AddText("Text", Rectangle.Along(Side.Top, 84, 110), () => shown.LocalizedDescription, TextStyles.Body, Colors.TextCalm, Corner.TopLeft);
        text.Wrap = true;
        Image edge = card.AddImage("Pointed", Rectangle.Fill(), new RoundedShape(Shapes.PanelRadius, outline: 4), Colors.Text);
        card.Add(new ModeCard { picture = picture });
        card.Add(new ButtonClickPlay());
        return card.Add(new CardButton { Colors = null, Edge = edge, Picture = picture.Rectangle, Zoom = 1.04f });
    }

    /// <summary>Or the card would be empty at first.</summary>
    public void ReadAhead()
    {
        picture.Texture?.ReadAhead();
        EmblemOf(Owner.Name).Texture.ReadAhead();
    }

    public override void Update(float seconds) => picture.CutToFit();
}
