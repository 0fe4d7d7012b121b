/*
 * Puts the player's money into a field of the HUD dock. Add builds the field and its text and
 * hands the text to the view; after that each UpdateView reads the owner's money, and ShowMoney
 * rewrites the text only when the amount has changed.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Player;

namespace Quorvane.Zandrove.Match;

/// <summary>What the player owns, beside health and armour.</summary>
public sealed class MoneyView : HudComponentView
{
    static readonly TextStyle Style = new(20, FontWeight.SemiBold, 1.2f, 0, EvenDigits: true);

    Text text = null!;
    /// <summary>
    /// Differs from any real amount, so that even a first 0 gets written; starting at 0 would leave
    /// the label empty.
    /// </summary>
    int shown = int.MinValue;

    public static MoneyView Add(SceneObject dock)
    {
        SceneObject field = dock.AddDockField("Money", 92).Owner;
        Text text = field.AddText("Text", Rectangle.Fill(new Edges(0, 0, 0, 4)), "", Style, Colors.Accent, Corner.Center);
        return field.Add(new MoneyView { text = text });
    }

    public override void SetPlayer(PlayerController? player) => SetVisible(player != null);

    public override void UpdateView(PlayerController player) => ShowMoney(player.OwnerPlayer?.GetMoney() ?? 0);

    public void ShowMoney(int amount)
    {
        if (amount == shown)
            return;
        shown = amount;
        text.Value = MoneyFormat.MoneyText(amount);
    }
}
