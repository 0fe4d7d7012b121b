/*
 * Runs the shop's screen: it lists weapons by category, passes purchases on and leads the number
 * keys from one step to the next. Add builds the screen, hidden; Initialize must follow once, to
 * fill the catalogue and create the rows. Choosing a category calls ShowCategory, which fills
 * listed, and Refresh writes listed into the rows. A click or key on a row ends in Buy, which
 * hands the weapon to the IWeaponShop. keysChooseWeapon tells Choose whether a number means a
 * category or a weapon.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>The shop: one click buys, or two number keys, one for the category and one for the weapon.</summary>
public sealed class WeaponBuyView : View, IBackHandler
{
    /// <summary>
    /// Holds only categories with at least one weapon, and their weapons in the order of the
    /// match's table.
    /// </summary>
    readonly Dictionary<BuyMenuCategory, List<WeaponParameters>> catalogue = [];
    readonly List<WeaponItemView> rows = [];
    /// <summary>
    /// The weapons of the chosen category. Row i shows listed[i], and the rows' actions look here
    /// when they run.
    /// </summary>
    readonly List<WeaponParameters> listed = [];
    IWeaponShop? shop;
    ScrollArea list = null!;
    Text timeLeftTitle = null!;
    Text timeLeft = null!;
    Image timeGround = null!;
    WeaponCategoriesView categories = null!;
    WeaponDetailsView details = null!;
    PlayerWeaponsView carried = null!;
    bool showsPrices;

    /// <summary>Otherwise they choose a category.</summary>
    bool keysChooseWeapon;

    public Action? CloseAction { get; set; }

    public static WeaponBuyView Add(SceneObject parent)
    {
        // Inside the margins the room is 1040 by 512. Downwards: 416 for the list, 12 free, 84 for
        // the strip. Across: the list ends at 184 + 440 = 624, and the details begin at 1040 - 412
        // = 628.
        const float width = 1064, height = 536, margin = 12, listHeight = 416, stripHeight = 84, roomForBar = 8;
        SceneObject root = parent.AddElement("Shop", Rectangle.Fill());
        root.Add(new Image { Color = Colors.Night.WithAlpha(0.46f) });
        SceneObject panel = root.AddElement("Panel", Rectangle.At(Corner.Center, 0, 0, width, height));
        panel.Add(new ShrinkToFit(width + (2 * Space.Screen)));
        panel.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Screen });
        panel.Add(new OpeningMotion());
        SceneObject room = panel.AddElement("Room", Rectangle.Fill(margin));
        var view = new WeaponBuyView
        {
            categories = WeaponCategoriesView.Add(room, Rectangle.At(Corner.TopLeft, 0, 0, 172, 300)),
            details = WeaponDetailsView.Add(room, Rectangle.At(Corner.TopRight, 0, 0, 412, listHeight)),
            carried = PlayerWeaponsView.Add(room, Rectangle.Along(Side.Bottom, stripHeight)),
            list = room.AddScrollList("Weapons", Rectangle.At(Corner.TopLeft, 184, 0, 432 + roomForBar, listHeight)),
            timeLeftTitle = room.AddText("Time title", Rectangle.At(Corner.TopLeft, 18, 342, 160, 20), static () => LocalizedTerms.WeaponBuy.TimeLeft, TextStyles.Small, Colors.TextSoft),
            timeGround = room.AddImage("Time", Rectangle.At(Corner.TopLeft, 10, 364, 122, 44), Shapes.Control, Color.Clear),
        };
        view.timeLeft = view.timeGround.Owner.AddText("Text", Rectangle.Fill(), "", new TextStyle(36, FontWeight.Bold, 1.2f, -0.01f, EvenDigits: true), null, Corner.Center);
        SceneObject close = room.AddKey("Close", Rectangle.At(Corner.TopRight, 10, 10, 0, 0), "Esc");
        close.Get<Image>()!.TakesPointer = true;
        close.Add(new Button { Colors = null }).Clicked += () => view.CloseAction?.Invoke();
        view.categories.CategorySelected = view.ShowCategory;
        root.Add(new WantsCursor());
        root.Active = false;
        return root.Add(view);
    }

    /// <summary>Once for a match, and only if its mode sells weapons.</summary>
    public void Initialize(IWeaponShop shop)
    {
        ArgumentNullException.ThrowIfNull(shop);
        this.shop = shop;
        foreach (WeaponParameters weapon in shop.WeaponParametersTable)
        {
            if (BuyMenuCategories.CategoryOf(weapon) is not { } category)
                continue;
            if (!catalogue.TryGetValue(category, out List<WeaponParameters>? weapons))
                catalogue[category] = weapons = [];
            weapons.Add(weapon);
        }

        // The biggest category decides how many rows exist: with 6 and 4 weapons there are 6, and
        // Refresh hides two for the smaller one. Max throws on an empty catalogue, so at least one
        // weapon needs a category.
        int mostWeapons = catalogue.Values.Max(static weapons => weapons.Count);
        for (int i = 0; i < mostWeapons; i++)
        {
            // A copy for the closures below; i itself would have its last value by the time they
            // run.
            int row = i;
            WeaponItemView item = WeaponItemView.Add(list.Content!.Owner, row + 1);
            item.Pointed = () => details.ShowWeapon(listed[row], shop!.GunInHand);
            item.Clicked = () => Buy(listed[row]);
            rows.Add(item);
        }

        categories.SetCategories(catalogue.Keys.Order());
        details.SetWeaponTable(shop.WeaponParametersTable);
    }

    public void SetTimeLeftTitle(Func<string> text) => timeLeftTitle.Follow(text);

    public void SetTimeLeft(float seconds)
    {
        timeLeft.WriteMinutesSeconds(seconds);
        timeGround.Color = seconds < WeaponBuyButton.LittleTime ? Colors.Danger : Color.Clear;
    }

    /// <summary>Also whether weapons have a price.</summary>
    public void SetMoneyVisible(bool visible)
    {
        // The rows take this up only with the next Refresh.
        showsPrices = details.ShowsPrice = visible;
        carried.SetMoneyVisible(visible);
    }

    public override void Show()
    {
        // Going on would choose the first category again and lose the player's choice.
        if (IsVisible)
            return;
        base.Show();
        details.Clear();
        categories.SelectFirst();
        // Must come last: choosing the first category runs ShowCategory, which gives the keys to
        // the weapons.
        LetKeysChoose(weapon: false);
    }

    public override void Update(float seconds)
    {
        for (Key key = Key.D1; key <= Key.D9; key++)
        {
            // D1 gives 1 and D9 gives 9; weapons further down can only be clicked.
            if (World.Input.WentDown(key))
                Choose(key - Key.D1 + 1);
        }
    }

    /// <summary>After something has changed what the player has or can afford.</summary>
    public void Refresh()
    {
        if (shop == null)
            return;
        WeaponParameters[] owned = shop.LocalWeaponParameters();
        carried.SetWeapons(owned, shop.GetLocalSkinId);
        carried.SetMoney(GameController.LocalRoomPlayer.GetMoney());
        for (int i = 0; i < rows.Count; i++)
        {
            rows[i].SetVisible(i < listed.Count);
            if (i < listed.Count)
                rows[i].SetWeapon(listed[i], Array.Exists(owned, weapon => weapon.Id == listed[i].Id), shop.CanBuy(listed[i]), showsPrices);
        }
    }

    void IBackHandler.OnBack() => CloseAction?.Invoke();

    /// <summary>The cheapest first.</summary>
    void ShowCategory(BuyMenuCategory category)
    {
        listed.Clear();
        // OrderBy is stable, so weapons of the same cost keep the order of the table.
        listed.AddRange(catalogue[category].OrderBy(static weapon => weapon.Cost));
        // Else the new list would open where the last one was scrolled to.
        list.VerticalPosition = 1;
        Refresh();
        LetKeysChoose(weapon: true);
    }

    void Choose(int number)
    {
        // A number beyond the list is ignored: with four weapons, 5 does nothing, and the keys go
        // on choosing a weapon.
        if (!keysChooseWeapon)
        {
            categories.SelectByNumber(number);
        }
        else if (number <= listed.Count)
        {
            rows[number - 1].Pointed!();   // one that is too dear answers with its price
            rows[number - 1].Choose();
        }
    }

    void LetKeysChoose(bool weapon)
    {
        keysChooseWeapon = weapon;
        // The key hints appear only where the keys work just now, and not at all with controls for
        // fingers.
        categories.SetKeysVisible(!weapon && !PlayerControls.IsForFingers);
        foreach (WeaponItemView row in rows)
            row.SetKeyVisible(weapon && !PlayerControls.IsForFingers);
    }

    void Buy(WeaponParameters weapon)
    {
        shop!.Buy(weapon);
        // GunInHand is read after the purchase, so that the details compare with what is in hand
        // by then.
        details.ShowWeapon(weapon, shop.GunInHand);   // mostly this one, now
        Refresh();
        // Back to the categories, so that the next purchase takes two keys again, such as 3 and
        // then 2.
        LetKeysChoose(weapon: false);
    }
}
