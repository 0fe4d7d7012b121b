using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Marketplace;

/// <summary>
/// An order of the player: the thing at the left, what it costs at the right. While the services carry it out, a spinner stands in the place
/// of the buttons; <c>Esc</c> still leads out.
/// </summary>
public abstract class OrderScreen<T> : DialogScreen<T>
    where T : OrderScreen<T>
{
    const float Width = 800, ThingWidth = 340;

    ThingView thing = null!;
    SceneObject answers = null!;
    SceneObject waiting = null!;
    int order;   // an answer that comes after the dialog was closed closes no other one

    protected ButtonEx OrderButton { get; private set; } = null!;

    protected override ButtonEx Main => OrderButton;

    /// <summary>Says below the rows what a field takes, while something else stands in it.</summary>
    protected Text Hint { get; private set; } = null!;

    protected static string PriceHint =>
        LocalizedTerms.Marketplace.PriceHint.With(PriceText.Format(Services.MarketLimits.LowestPrice), PriceText.Format(Services.MarketLimits.HighestPrice));

    protected static FoxieVorn Services => FoxieVorn.Instance ?? throw new FoxieException("There are no services here.");

    /// <param name="title">Of the dialog.</param>
    /// <param name="button">Caption of the one that sends the order.</param>
    /// <returns>Room for the rows between the title and the buttons.</returns>
    protected static SceneObject AddOrder(SceneObject parent, T screen, float height, Func<string> title, Func<string> button)
    {
        ArgumentNullException.ThrowIfNull(screen);
        DialogFrame frame = AddFrame(parent, screen, Width, height, ThingWidth);
        screen.thing = frame.Thing!;
        SceneObject content = frame.Content;
        content.AddText("Title", Rectangle.Along(Side.Top, 38), title, TextStyles.Title);
        SceneObject rows = content.AddElement("Rows", Rectangle.Along(Side.Top, height - 150, 56));
        rows.Add(new VerticalLayout());
        screen.Hint = content.AddText("Hint", Rectangle.Along(Side.Bottom, 18, 64), "", TextStyles.Small, Colors.DangerText, Corner.Right);
        screen.OrderButton = content.AddAnswers(button, screen.Leave, below: 4);
        screen.answers = screen.OrderButton.Owner.Parent!;
        screen.waiting = content.AddElement("Waiting", Rectangle.Along(Side.Bottom, 52, 4));
        screen.waiting.Add(new Image { Sprite = Shapes.Control, Color = Color.Hex(0xCFE3F2, 0.12f) });
        screen.waiting.Add(new HorizontalLayout { Spacing = 14, Alignment = Corner.Center, Stretch = false });
        screen.waiting.AddSpinner("Spinner", Rectangle.Sized(24, 24));
        screen.waiting.AddText("Text", Rectangle.Fitted(), static () => LocalizedTerms.Errors.Busy, TextStyles.Row);
        screen.waiting.Active = false;
        return rows;
    }

    /// <summary>One line of the order: what it is at the left, its value at the right.</summary>
    protected static SceneObject AddRow(SceneObject rows, Func<string> caption, bool isResult = false)
    {
        const float height = 64;
        SceneObject row = rows.AddElement("Row", Rectangle.Sized(0, height));
        row.Add(new HorizontalLayout { Spacing = Space.Large, Alignment = Corner.Left, Stretch = false });
        row.AddText("Caption", Rectangle.Sized(0, 22, grow: 1), caption, TextStyles.Tab with { Weight = FontWeight.Medium }, isResult ? Colors.Text : Colors.TextCalm);
        return row;
    }

    protected static void AddLine(SceneObject rows)
    {
        SceneObject room = rows.AddElement("Line", Rectangle.Sized(0, 21));
        room.AddImage("Line", Rectangle.At(Corner.Center, 0, 0, 0, 1), null, Colors.Line).Rectangle.AnchorMin = new(0, 0.5f);
        room.FindChild("Line")!.Require<Rectangle>().AnchorMax = new(1, 0.5f);
    }

    /// <summary>A field for a number, which stands at its right end.</summary>
    /// <param name="hasGold">Whether it is an amount.</param>
    protected static TextField AddNumberField(SceneObject row, int mostLetters, bool hasGold)
    {
        const float signSize = 26;
        TextField field = row.AddTextField("Number", Rectangle.Sized(190, 52), hasGold ? "0.00" : "");
        field.CharacterLimit = mostLetters;
        if (hasGold)
        {
            field.Owner.AddImage("Sign", Rectangle.At(Corner.Right, Space.Medium, 0, signSize, signSize), PriceView.SignOf(CurrencyType.Gold)).KeepProportions = true;
            Rectangle room = field.Content!.Owner.Parent!.Require<Rectangle>();
            room.OffsetMax = room.OffsetMax with { X = -(Space.Medium + signSize + Space.Small) };
        }

        foreach (Text text in (Text[])[field.Content!, field.Placeholder!])
        {
            text.Style = new TextStyle(24, FontWeight.Bold, 1.2f, 0, EvenDigits: true);
            Rectangle place = text.Rectangle;
            (place.AnchorMin, place.AnchorMax, place.Pivot) = (new(1, 0), new(1, 1), new(1, 0.5f));
            (place.SizeDelta, place.Position, place.FitWidth) = (default, default, true);
        }

        return field;
    }

    protected void ShowThing(InventoryItemDefinition definition)
    {
        thing.Show(definition);
        thing.Picture!.Sprite = ItemLook.FindLargePicture(definition);
        SetWaiting(false);
    }

    /// <summary>Sends the order. Its own answer ends the wait: it is done, or the player reads why not.</summary>
    protected async Task Send(Task request)
    {
        int sent = ++order;
        World.Canvases.FocusedField?.Unfocus();   // Escape now closes the dialog
        SetWaiting(true);
        try
        {
            await request;
        }
        catch (FoxieException failure)
        {
            // Also for those who have closed the dialog: they believe that they have ordered something.
            if (this.Exists())
                ServiceErrorPresenter.Show(failure);
        }

        if (this.Exists() && IsOpen && sent == order)
            Close();
    }

    protected override void OnHide() => order++;

    protected virtual void SetWaiting(bool isWaiting)
    {
        waiting.Active = isWaiting;
        answers.Active = !isWaiting;
    }
}
