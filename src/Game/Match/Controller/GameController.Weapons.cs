using Quorvane.Engine;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>What the local player gets into their hands, and the shop's opening hours.</summary>
public abstract partial class GameController
{
    const float BuyWindowStep = 0.1f;

    Dictionary<WeaponId, WeaponParameters> weapons = [];
    Routine? buyWindow;

    /// <summary>Server time.</summary>
    double buyWindowEnd;

    /// <summary>The match's weapons in the order of their numbers.</summary>
    public WeaponParameters[] WeaponParametersTable { get; private set; } = [];

    /// <summary>A weapon that the match doesn't have is an error.</summary>
    public WeaponParameters GetWeaponParameters(WeaponId id) => weapons[id];

    /// <summary>What the local player carries: weapons, and then the kit.</summary>
    public WeaponParameters[] LocalWeaponParameters() => LocalPlayer is not { Weaponry: var carried } ? []
        : [.. carried.Weapons.Append(carried.Kit).OfType<WeaponController>().Select(static weapon => weapon.Parameters)];

    public GunParameters? GunInHand => LocalPlayer?.Weaponry.CurrentWeapon?.Parameters as GunParameters;

    public int GetLocalSkinId(WeaponId id) => LocalPlayer?.Weaponry.Weapons.FirstOrDefault(weapon => weapon?.Id == id)?.SkinId ?? 0;

    /// <summary>For the shop, and for whoever plays in place of a person. What it showed may no longer hold, so all is tested again.</summary>
    public void Buy(WeaponParameters weapon)
    {
        if (LocalPlayer != null && BuyingEnabled && BuyingAllowed && CanBuy(weapon))
            GiveWeapon(weapon);
    }

    /// <summary>In the look that the player has chosen for it.</summary>
    public void GiveWeaponById(WeaponId id) => GiveWeaponWithSkin(id, WeaponManager.Instance.GetEquippedSkinId(id));

    public void GiveWeaponWithSkin(WeaponId id, int skinId)
    {
        if (LocalPlayer == null)
        {
            Log.Error($"There is nobody to take the {id}.");
            return;
        }

        LocalPlayer.Weaponry.SetWeapon(WeaponManager.Instance.Get(id, skinId), WeaponTakeMode.SetAndTake);
        PlayerControls.Hud.Update(0);   // the first picture of a life shows its gun, not the knife that came before
    }

    protected bool IsBuyWindowOpen => RelayNetwork.Client.ServerTime <= buyWindowEnd;

    /// <summary>Opens the shop for this life until the time is over; it shows whenever buying is allowed.</summary>
    /// <param name="start">Server time.</param>
    protected void StartWeaponBuyWindow(double start, float seconds)
    {
        buyWindow?.Stop();
        buyWindowEnd = start + seconds;
        buyWindow = StartRoutine(BuyWindow());
        if (GameView.GetView<WeaponBuyView>() is { IsVisible: true } shop)
            shop.Refresh();   // it was open in the last life, with other money and weapons
    }

    IEnumerator<Wait> BuyWindow()
    {
        WeaponBuyView shop = GameView.GetView<WeaponBuyView>();
        WeaponBuyButton button = GameView.GetView<WeaponBuyButton>();
        bool wasUsed = false;   // whoever has bought what they want needs no more telling
        while ((LocalPlayer != null || wantsLife) && IsBuyWindowOpen)
        {
            if (BuyingAllowed)
            {
                wasUsed |= shop.IsVisible && !PlayerControls.IsForFingers;
                button.SetVisible(!shop.IsVisible && !wasUsed && !button.IsRead);
                float left = (float)(buyWindowEnd - RelayNetwork.Client.ServerTime);
                shop.SetTimeLeft(left);
                button.SetTimeLeft(left);
                button.SetTimeVisible(!GameView.GetView<GameStateView>().IsVisible);
            }
            else if (LocalPlayer != null)
            {
                HideShop();
            }

            yield return Wait.Seconds(BuyWindowStep);
        }

        HideShop();
    }

    void HideShop()
    {
        GameView.GetView<WeaponBuyButton>().Hide();
        WeaponBuyView shop = GameView.GetView<WeaponBuyView>();
        if (shop.IsVisible)
            GameView.GetView<PauseButton>().ForgiveEscape();
        shop.Hide();
    }
}
