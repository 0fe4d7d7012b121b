using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Opens the shop, and tells how long that is possible. Its key is the <see cref="AnsweringKey"/>.</summary>
public sealed class WeaponBuyButton : HudButton
{
    /// <summary>Seconds. Less than this is yellow here, and red in the shop. A deathmatch opens it for 15 s in each life.</summary>
    public const float LittleTime = 5;

    /// <summary>From the lower edge.</summary>
    const float Bottom = 72;
    const float BottomOfReminder = 12;

    const float SecondsOfReminder = 4;

    Text caption = null!;
    Text time = null!;
    bool isReminder;
    float shownFor;

    public static WeaponBuyButton Add(SceneObject parent)
    {
        SceneObject plate = parent.AddPlate("Buy", Rectangle.At(Corner.Bottom, 0, Bottom, 0, 36), Colors.Dock, new Edges(8, 0, 12, 0), 10);
        plate.Get<Image>()!.TakesPointer = true;
        if (!PlayerControls.IsForFingers)
            plate.AddKey("Key", new Rectangle(), "B");
        Text caption = plate.AddText("Caption", Rectangle.Fitted(), static () => LocalizedTerms.WeaponBuy.Open, TextStyles.Strong);
        Text time = plate.AddText("Time", Rectangle.Fitted(), "", TextStyles.Strong with { EvenDigits = true }, Colors.TextSoft);
        plate.Add(new OpeningMotion());
        plate.Active = false;
        return plate.Add(new WeaponBuyButton { caption = caption, time = time });
    }

    public void SetCaption(Func<string> text) => caption.Follow(text);

    public override void OnEnabled()
    {
        base.OnEnabled();
        shownFor = 0;
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        shownFor += seconds;
        if (isReminder && shownFor > SecondsOfReminder)
            Owner.GetOrAdd<CanvasGroup>().Alpha = 1 - Motion.Leave((shownFor - SecondsOfReminder) / Motion.Open);
    }

    /// <summary>For some seconds at the lower edge, without the time: for players who have read it before. Fingers have no key there.</summary>
    public void ShowAsReminder()
    {
        if (PlayerControls.IsForFingers)
            return;
        isReminder = true;
        time.Owner.Active = false;
        Rectangle.Position = new(0, BottomOfReminder);
    }

    public void SetTimeLeft(float seconds)
    {
        time.WriteMinutesSeconds(seconds);
        time.Color = seconds < LittleTime ? Colors.Accent : Colors.TextSoft;   // on red it would look like a bomb's
    }
}
