/*
 * Shows one market event as a plate with up to two parts, each a face and a line of text.
 * TradeLogsView calls one of the three public Show methods for each event; a new or cancelled
 * offer fills the first part only, a sale fills both. All of them end in the static Show, which
 * puts the player's name into a localized sentence and adds the price if there is one.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>One thing that has just happened on a market, with the player or the two players who did it.</summary>
public sealed class TradeLogView : View
{
    /// <summary>
    /// Marks where the player's name goes in the localized sentences. Show cuts the sentence there
    /// by hand instead of formatting it, because the name needs other markup settings than the
    /// words around it.
    /// </summary>
    const string Gap = "{0}";

    static readonly Color PriceColor = Colors.Accent;

    public AvatarImage? Face1 { get; set; }

    public Text? Text1 { get; set; }

    public AvatarImage? Face2 { get; set; }

    public Text? Text2 { get; set; }

    public static TradeLogView Add(SceneObject column)
    {
        SceneObject plate = column.AddElement("Event", Rectangle.FittedHeight());
        plate.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Night.WithAlpha(0.86f), TakesPointer = false });
        plate.Add(new VerticalLayout { Padding = new Edges(Space.Medium), Spacing = Space.Small });
        var view = new TradeLogView();
        (view.Face1, view.Text1) = AddPart(plate, "First");
        (view.Face2, view.Text2) = AddPart(plate, "Second");
        return plate.Add(view);
    }

    public void ShowNewSale(OpenMarketplaceRequest offer) => ShowOne(offer.Requester, LocalizedTerms.Marketplace.NewSale, offer.Price);

    public void ShowCancelled(ClosedMarketplaceRequest offer) => ShowOne(offer.Requester, LocalizedTerms.Marketplace.Cancelled);

    /// <summary>
    /// The price is handed over with the buyer only, so that the amount appears once.
    /// </summary>
    public void ShowSold(ClosedMarketplaceRequest sale)
    {
        ShowOne(sale.Requester, LocalizedTerms.Marketplace.Seller);
        Show(Face2!, Text2!, sale.Counterparty, LocalizedTerms.Marketplace.Buyer, sale.Price);
    }

    static (AvatarImage Face, Text Text) AddPart(SceneObject plate, string name)
    {
        const float faceSize = 32;
        SceneObject line = plate.AddElement(name, Rectangle.Sized(0, faceSize));
        line.Add(new HorizontalLayout { Spacing = 10, Alignment = Corner.Left, Stretch = false });
        AvatarImage face = line.AddAvatar("Face", Rectangle.Sized(faceSize, faceSize));
        Text text = line.AddText("Text", Rectangle.Sized(0, faceSize, grow: 1), "", TextStyles.Small with { Weight = FontWeight.SemiBold });
        text.Wrap = true;
        return (face, text);
    }

    void ShowOne(VornPlayer? player, string format, decimal? price = null)
    {
        Face2!.Owner.Parent!.Parent!.Active = false;
        Show(Face1!, Text1!, player, format, price);
    }

    static void Show(AvatarImage face, Text text, VornPlayer? player, string format, decimal? price)
    {
        face.Owner.Parent!.Parent!.Active = true;
        if (player != null)
            face.ShowAvatar(player);
        // For "Sold by {0} now" the gap is at 8: the first 8 characters come before the name, and
        // what follows from 11 on, " now", comes after it.
        int gap = Math.Max(0, format.IndexOf(Gap, StringComparison.Ordinal));
        text.Write("");
        Append(format[..gap], Colors.TextCalm);

        // Players may be called like a tag, so nobody looks for one in their names.
        text.Markup = false;
        // Has to follow directly on switching the markup off, since each Append of the local
        // function switches it on again.
        text.Append(player?.Name);
        Append(format[(gap + Gap.Length)..], Colors.TextCalm);
        if (price is { } amount)
            Append($" {PriceText.Format(amount)}", PriceColor);

        void Append(string words, Color color)
        {
            text.Markup = true;
            // X2 writes each channel as two hexadecimal digits, so 10 becomes 0A and the colour
            // keeps its six digits.
            text.Append($"<color=#{color.R:X2}{color.G:X2}{color.B:X2}>{words}</color>");
        }
    }
}
