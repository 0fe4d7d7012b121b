using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Settings.Controls;

namespace Quorvane.Zandrove.Controls;

/// <summary>Opens the shop, and tells how long that is possible. Its key is the <see cref="AnsweringKey"/>.</summary>
public sealed class WeaponBuyButton : HudButton
{
    /// <summary>Seconds. Less than this is red, here and in the shop. A deathmatch opens it for 15 s in each life: with more, it was red for most of them.</summary>
    public const float LittleTime = 5;

    /// <summary>It lies where the player's arms are, and the key works without it. Seconds.</summary>
    const float SecondsToRead = 8, SecondsOfReminder = 4;

    Text caption = null!;
    Text time = null!;
    Image timeGround = null!;
    double readAt = double.MaxValue;

    /// <summary>The player has had time to read it in this life.</summary>
    public bool IsRead => World.Clock.Time > readAt;

    public static WeaponBuyButton Add(SceneObject parent)
    {
        SceneObject plate = parent.AddPlate("Buy", Rectangle.Sized(0, GameView.KeysHeight), Colors.Dock, new Edges(8, 0, 12, 0), 10);
        plate.Get<Image>()!.TakesPointer = true;
        if (!PlayerControls.IsForFingers)
            plate.AddPlayerKey("Key", Engine.Key.B);
        Text caption = plate.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.WeaponBuy.Open, TextStyles.Strong);
        Image ground = plate.AddImage("Time", new Rectangle { FitWidth = true, Height = 24 }, Shapes.Small, Color.Clear);
        ground.Owner.Add(new HorizontalLayout { Padding = new Edges(5, 0), Alignment = Corner.Center });
        Text time = ground.Owner.AddText("Text", Rectangle.Fitted(), "", TextStyles.Strong with { EvenDigits = true }, Colors.TextSoft);
        plate.Add(new OpeningMotion());
        plate.Active = false;
        return plate.Add(new WeaponBuyButton { caption = caption, time = time, timeGround = ground });
    }

    public void SetCaption(Func<string> text) => caption.Follow(text);

    /// <summary>For a life that doesn't wait: whoever has read it goes on. Fingers have no key, and need it all the time.</summary>
    /// <param name="isKnown">From a life before this one. Then it stands there only for a moment.</param>
    public void ShowInPassing(bool isKnown)
    {
        if (!PlayerControls.IsForFingers)
            readAt = World.Clock.Time + (isKnown ? SecondsOfReminder : SecondsToRead);
    }

    /// <summary>Beside another time that runs down, it would be one clock too many.</summary>
    public void SetTimeVisible(bool visible) => timeGround.Owner.Active = visible;

    public void SetTimeLeft(float seconds)
    {
        time.WriteMinutesSeconds(seconds);
        bool isLittle = seconds < LittleTime;
        timeGround.Color = isLittle ? Colors.Danger : Color.Clear;
        time.Color = isLittle ? Colors.Text : Colors.TextSoft;
    }
}
