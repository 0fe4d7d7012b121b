using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Opens the shop, and tells how long that is possible.</summary>
public sealed class WeaponBuyButton : HudButton
{
    /// <summary>Seconds. Less than this is red, here and in the shop. A deathmatch opens it for 15 s in each life: with more, it was red for most of them.</summary>
    public const float LittleTime = 5;

    Text caption = null!;
    Text time = null!;
    Image timeGround = null!;

    protected override Key? Key => Engine.Key.B;

    public static WeaponBuyButton Add(SceneObject parent)
    {
        SceneObject plate = parent.AddPlate("Buy", Rectangle.At(Corner.Bottom, 0, 72, 0, 36), Colors.Dock, new Edges(8, 0, 12, 0), 10);
        plate.Get<Image>()!.TakesPointer = true;
        plate.AddKey("Key", new Rectangle(), "B");
        Text caption = plate.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.WeaponBuy.Open, TextStyles.Strong);
        Image ground = plate.AddImage("Time", new Rectangle { FitWidth = true, Height = 24 }, Shapes.Small, Color.Clear);
        ground.Owner.Add(new HorizontalLayout { Padding = new Edges(5, 0), Alignment = Corner.Center });
        Text time = ground.Owner.AddText("Text", Rectangle.Fitted(), "", TextStyles.Strong with { EvenDigits = true }, Colors.TextSoft);
        plate.Add(new OpeningMotion());
        plate.Active = false;
        return plate.Add(new WeaponBuyButton { caption = caption, time = time, timeGround = ground });
    }

    public void SetCaption(Func<string> text) => caption.Follow(text);

    public void SetTimeLeft(float seconds)
    {
        time.WriteMinutesSeconds(seconds);
        bool isLittle = seconds < LittleTime;
        timeGround.Color = isLittle ? Colors.Danger : Color.Clear;
        time.Color = isLittle ? Colors.Text : Colors.TextSoft;
    }
}
