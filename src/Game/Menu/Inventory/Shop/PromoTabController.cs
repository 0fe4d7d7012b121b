/*
 * Takes a code from the player, has the inventory redeem it and shows what it brought. Button and
 * text field both lead to Redeem, which uses the button's Interactable as its mark for a request
 * under way. Success closes the dialog before ShowGains opens the reward; a FoxieException leaves
 * it open with a message. After the wait, the screen is touched only if it still exists.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Where a code is typed in; it opens over the shop.</summary>
public sealed class PromoTabController : DialogScreen<PromoTabController>
{
    const float Width = 520, Height = 226;

    TextField input = null!;
    ButtonEx enter = null!;

    protected override ButtonEx Main => enter;

    public static PromoTabController Add(SceneObject parent)
    {
        var screen = new PromoTabController();
        SceneObject content = AddFrame(parent, screen, Width, Height).Content;
        content.AddText("Title", Rectangle.Along(Side.Top, 38), static () => LocalizedTerms.Inventory.EnterCode, TextStyles.Name with { Size = 30 });
        screen.input = content.AddTextField("Code", Rectangle.Along(Side.Top, 56, 58));
        screen.input.Content!.Style = new TextStyle(24, FontWeight.Bold, 1.2f, 0.06f);
        screen.enter = content.AddAnswers(static () => LocalizedTerms.Inventory.Redeem, screen.Leave, height: 44, below: -8);
        return screen;
    }

    public override void Init()
    {
        base.Init();
        enter.Clicked += () => Redeem().Forget();
        // One action may both end the editing and press the button; the check at the top of Redeem
        // lets only one request through.
        input.EditingEnded += _ => Redeem().Forget();
    }

    protected override void OnShow()
    {
        input.Value = "";
        // Each showing starts ready for input, whatever state the last one left.
        enter.Interactable = true;
        input.Focus();
    }

    protected override void OnHide() => input.Unfocus();

    /// <summary>The code stays in its field, so that a wrong letter can be mended.</summary>
    async Task Redeem()
    {
        // A disabled button means that a request is running. A field with nothing but spaces sends
        // nothing and shows no error.
        if (!enter.Interactable || input.Value.Trim().Length == 0)
            return;
        enter.Interactable = false;
        try
        {
            CodeGains gains = await UiTaskRunner.ShowProgressWhile(InventoryManager.Instance.RedeemCode(input.Value));
            if (!this.Exists())
                return;
            // The button is still disabled here, so an edit that ends through the closing can't
            // send the code again.
            Close();
            ShowGains(gains);
        }
        catch (FoxieException failure)
        {
            if (!this.Exists())
                return;
            // These two reasons speak of the code itself and get their own text; other failures go
            // to the common presenter.
            if ((Refusal?)failure.Reason is Refusal.Unknown or Refusal.NoReward)
                Dialogs.ShowAlert(LocalizedTerms.Inventory.EnterCode, LocalizedTerms.Inventory.CodeRefused);
            else
                ServiceErrorPresenter.Show(failure);
        }
        finally
        {
            // This also runs after the early returns, where the screen may be gone.
            if (this.Exists())
                enter.Interactable = true;
        }
    }

    static void ShowGains(CodeGains gains)
    {
        // Two items, 50 coins and no gold give three entries, joined by commas; amounts of 0 are
        // left out.
        List<string> lines = [.. gains.Items.Select(item => item.Definition!.ShownName())];
        if (gains.Coins > 0)
            lines.Add(LocalizedTerms.Inventory.CoinAmount.With(gains.Coins));
        if (gains.Gold > 0)
            lines.Add(LocalizedTerms.Inventory.GoldAmount.With(gains.Gold));
        Dialog dialog = Dialogs.Create(LocalizedTerms.Common.Reward, LocalizedTerms.Inventory.RewardText.With(string.Join(", ", lines)), Dialogs.OkButton);
        // The first item lends its picture. Without items, or without a look for the first, a
        // currency sign stands in, and gold goes before coins if there are both.
        if (gains.Items is [var first, ..] && ItemLook.Find(first.Definition!.Id) is { } look)
            dialog.SetThing(look.Picture, first.Definition.GetColor());
        else
            dialog.SetThing(PriceView.SignOf(gains.Gold > 0 ? CurrencyType.Gold : CurrencyType.Coins), Colors.MoneyPointed);
        dialog.ShowWithCallback(static _ => { });
    }
}
