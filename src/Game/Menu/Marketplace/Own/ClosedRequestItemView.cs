/*
 * Builds and fills one row in the list of the player's finished trades: a picture strip at the
 * left, then names, partner, date and price in one line. Add creates the scene objects and keeps
 * those that vary in the view's properties; Bind writes a request into them. Bind therefore needs
 * a view that came from Add, because it takes the nullable parts as present.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>Something that the player has sold or bought: from whom or to whom, when, and for how much.</summary>
public sealed class ClosedRequestItemView : InventoryItemView
{
    public const float Height = 70;

    public SceneObject? Partner { get; set; }

    public AvatarImage? PartnerFace { get; set; }

    public Text? PartnerCaption { get; set; }

    public Text? PartnerName { get; set; }

    public Text? Date { get; set; }

    public PriceView? Price { get; set; }

    public static ClosedRequestItemView Add(SceneObject grid)
    {
        // Both also set where the texts begin: 160 + 20 = 180 from the left edge of the row.
        const float pictureWidth = 160, between = 20;
        SceneObject row = grid.AddElement("Trade", Rectangle.Sized(0, Height));
        row.Add(new Mask { Radius = Shapes.ControlRadius });
        row.Add(new Image { Sprite = Shapes.Control, Color = Colors.CardPointed });
        var view = new ClosedRequestItemView();
        SceneObject side = row.AddElement("Side", Rectangle.Along(Side.Left, pictureWidth));
        side.Add(new Mask());
        // Reaches past the strip on all sides, in width from -0.2 to 1.2 of it; the mask added
        // above cuts off what stands out.
        view.Glow = side.AddImage("Glow", Rectangle.Between(new(-0.2f, -0.5f), new(1.2f, 1.3f)), Parts.Glow);
        view.Picture = side.AddImage("Picture", Rectangle.Fill(new Edges(Space.Medium, 3)));
        view.Picture.KeepProportions = true;
        view.Line = row.AddImage("Line", Rectangle.Along(Side.Left, 4));

        SceneObject line = row.AddElement("Texts", Rectangle.Fill(new Edges(pictureWidth + between, 0, Space.Wide, 0)));
        line.Add(new HorizontalLayout { Spacing = between, Alignment = Corner.Left, Stretch = false });
        (view.KindText, view.NameText) = AddTwoLines(line, Rectangle.Sized(0, 38, grow: 5), TextStyles.Row);
        // Spare width goes to the names, the partner and the date as 5 : 7 : 1, while the amount
        // keeps its 110.
        view.Partner = line.AddElement("Partner", Rectangle.Sized(0, 38, grow: 7));
        view.Partner.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        view.PartnerFace = view.Partner.AddAvatar("Face", Rectangle.Sized(38, 38));
        (view.PartnerCaption, view.PartnerName) = AddTwoLines(view.Partner, Rectangle.Sized(0, 35, grow: 1), TextStyles.Strong);
        view.Date = line.AddText("Date", Rectangle.Sized(100, 20, grow: 1), "", TextStyles.Small with { Size = 14 }, Colors.TextSoft);
        SceneObject amount = line.AddElement("Amount", Rectangle.Sized(110, 26));
        view.Price = amount.AddMoney("Price", Rectangle.At(Corner.Right, 0, 0, 0, 26), 19);
        // Has to come after the glow was created, since the button takes it as its light.
        row.Add(new CardButton { Colors = ButtonLook.CardStates, Light = view.Glow });
        return row.Add(view);
    }

    public void Bind(ClosedMarketplaceRequest request)
    {
        ArgumentNullException.ThrowIfNull(request);
        SetDefinition(request.Definition);
        // Set on each call, so that a row which showed a partner before hides it for a request
        // that didn't succeed or has no counterparty.
        Partner!.Active = request is { Result: MarketplaceTransactionResult.SuccessTransaction, Counterparty: not null };
        // Without a counterparty the former face and name stay in place, but the block that holds
        // them is hidden by then.
        if (request.Counterparty is { } partner)
        {
            PartnerFace!.ShowAvatar(partner);
            PartnerName!.Value = partner.Name;
        }

        PartnerCaption!.Value = request.IsSale ? LocalizedTerms.Marketplace.SoldToCaption : LocalizedTerms.Marketplace.BoughtFromCaption;
        Date!.Value = DateText.MessageTimeText(request.ClosedTime);
        Price!.ShowPrice(request.Price);
    }

    /// <summary>
    /// The lines are 16 and 22 high, which fills the 38 of the names' column. Only the lower one
    /// ends in dots when it is too long, as it takes the names of things and players.
    /// </summary>
    static (Text Upper, Text Lower) AddTwoLines(SceneObject line, Rectangle place, TextStyle lower)
    {
        SceneObject column = line.AddElement("Lines", place);
        column.Add(new VerticalLayout());
        Text first = column.AddText("Upper", Rectangle.Sized(0, 16), "", TextStyles.Caption with { Weight = FontWeight.Medium }, Colors.TextSoft);
        Text second = column.AddText("Lower", Rectangle.Sized(0, 22), "", lower);
        second.Overflow = TextOverflow.Dots;
        return (first, second);
    }
}
