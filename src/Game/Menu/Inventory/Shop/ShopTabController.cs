/*
 * Builds the shop screen: a shade, a sliding grid of cases and a button for entering a code. Add
 * creates these and keeps the grid and the button in fields, which Init needs when it starts the
 * grid and hooks up the button. Each showing hands the grid the case definitions anew.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Inventory;

/// <summary>Cases and boxes to buy.</summary>
public sealed class ShopTabController : TabController<ShopTabController>
{
    ShopView wares = null!;
    ButtonEx promo = null!;

    public static ShopTabController Add(SceneObject parent)
    {
        ShopTabController screen = parent.AddScreen(new ShopTabController());
        SceneObject item = screen.Owner;
        item.AddImage("Shade", Rectangle.Fill(), null, Colors.Shade.WithAlpha(0.8f));
        screen.wares = new ShopView { Menu = item.AddPopupMenu("Actions", new InventoryActionPopupMenu(), 180) };
        item.AddSlides(
            "Wares", Rectangle.Fill(new Edges(Space.MenuLeft, Space.Screen, Space.Screen, Space.MenuTop)), screen.wares, new Vector2(1, ShopView.CardHeight),
            static grid => ShopItemView.Add(grid));
        screen.promo = item.AddFittedButton("Code", static () => LocalizedTerms.Inventory.EnterCode, ButtonLook.Normal, Icons.Ticket);
        // Both anchors and the pivot at (1, 0) hold the button by its lower right corner; the
        // negative x moves it inward from the edge.
        Rectangle place = screen.promo.Owner.Get<Rectangle>()!;
        (place.AnchorMin, place.AnchorMax, place.Pivot, place.Position) = (new(1, 0), new(1, 0), new(1, 0), new(-Space.Screen, Space.Screen));
        return screen;
    }

    public override void Init()
    {
        base.Init();
        wares.Initialize();
        // Looked up at the click, so without an instance nothing happens.
        promo.Clicked += static () => PromoTabController.Instance?.Open();
    }

    protected override void OnShow() => wares.SetItems(InventoryManager.GetCaseDefinitions());

    protected override void OnHide()
    {
    }
}
