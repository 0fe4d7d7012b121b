/*
 * Builds one page with the menu's widgets, held in chosen states by loop indexes, setters and
 * StateButton. Build prepares the canvas and the loader of faces, then calls one method for each
 * group. These place their rows through AddRow at fixed points on a page of 1232 by 720: one
 * column from 0, the other from 436. No group knows the size of another, so whoever moves or
 * enlarges one must check its neighbours by hand.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>The parts of the menu in all their states, side by side. The pointer changes them as it does in the menu.</summary>
static class MenuPartsPage
{
    /// <summary>
    /// The right edge of the widest rows: 436 + 796 = 1232.
    /// </summary>
    const float Width = 1232;

    public static void Build()
    {
        SceneObject root = new SceneObject("Canvas").With(new Canvas());
        SceneObject ground = root.AddImage("Plain ground", Rectangle.Fill(), null, Color.Hex(0x587990)).Owner;
        ground.AddFacets(1680, 1050);
        // Set before the groups are built, since the places and friends among them show faces.
        AvatarImage.Loader = InventedPeople.LoadFace;
        SceneObject page = root.AddElement("Parts", Rectangle.At(Corner.Top, 0, 0, Width, 720));
        // The margins on both sides count as part of the width, so they remain when the page
        // shrinks.
        page.Add(new ShrinkToFit(Width + (2 * Space.Screen)));
        AddPlaces(page);
        AddButtons(page);
        AddThings(page);
        AddWords(page);
        AddPeople(page);
        AddSettings(page);
        AddTextFields(page);
        AddSignals(page);
        AddListStates(page);
        AddMoney(page);
        // The top left is taken by the places, so the page menu goes to the bottom. The languages
        // stand beside it at a fixed 232, which must move if this button gets wider.
        GalleryScene.AddPageMenu(root, "Parts of the menu", Rectangle.At(Corner.BottomLeft, Space.Screen, 2, 200, 34));
        GalleryScene.AddLanguages(root, Rectangle.At(Corner.BottomLeft, 232, 2, 120, 34));
    }

    static void AddPlaces(SceneObject page)
    {
        SceneObject row = AddRow(page, "Places: at rest · open · 3 new · a face · searching", 0, 12, 420, SidebarButton.Height);
        // Replaces the gap that AddRow sets, so that the places touch each other.
        row.Get<HorizontalLayout>()!.Spacing = 0;
        // The index picks the state, in the order of the caption: 1 is open, 2 has three new, 3
        // shows a face, 4 searches.
        for (int i = 0; i < 5; i++)
        {
            SceneObject ground = row.AddImage($"Ground {i}", Rectangle.Sized(SidebarButton.Width, 0), null, Colors.Sidebar).Owner;
            SidebarButton place = ground.AddPlace("Place", Rectangle.Fill(), static () => LocalizedTerms.Menu.Inventory, Icons.Inventory);
            place.SetSelected(i == 1);
            place.SetNotificationCount(i == 2 ? 3 : 0);
            if (i == 3)
                place.ShowFace(InventedPeople.Own);
            if (i == 4)
                place.ShowSearch(12, LocalizedTerms.Menu.Searching);
        }
    }

    static void AddButtons(SceneObject page)
    {
        AddStates("The one thing to do: at rest · pointer · pressed · not now", 122, static () => LocalizedTerms.Play.Start, ButtonLook.Primary);
        AddStates("Everything else", 200, static () => LocalizedTerms.FriendActions.Join, ButtonLook.Normal);

        void AddStates(string caption, float y, Func<string> text, ButtonLook look)
        {
            SceneObject row = AddRow(page, caption, 0, y, 400, 44);
            // The captions name the states in the order of their numbers, which is how GetValues
            // returns them.
            foreach (SelectableState state in Enum.GetValues<SelectableState>())
            {
                var button = new StateButton(state) { Interactable = state != SelectableState.Disabled };
                // The button begins with the text of now. Follow gets the function and not its
                // result, since the language can be changed on this page.
                row.AddButton($"{state}", Rectangle.Sized(0, 0, grow: 1), button, text(), look).Text!.Follow(text);
            }
        }
    }

    static void AddThings(SceneObject page)
    {
        SceneObject row = AddRow(page, "In the inventory: at rest · equipped · new · being traded · a case", 436, 12, 796, 140);
        for (int i = 0; i < 5; i++)
        {
            InventoryItemView view = row.AddThing("Thing", Rectangle.Sized(0, 0, grow: 1), new InventoryItemView());
            // Add writes into the shared definitions under the id. The four calls with 46001
            // replace the same entry, and each view gets an object of its own.
            view.SetDefinition(i == 4 ? InventedThings.Add(302, "Furious Case", 0, "Furious") : InventedThings.Add(46001, "M4 Predator", 4, "Origin"));
            view.SetEquipped(i == 1);
            view.SetNew(i == 2);
            view.SetBusy(i == 3);
        }
    }

    static void AddWords(SceneObject page)
    {
        SceneObject row = AddRow(page, "Rarities, in their order, and what is short", 436, 190, 796, 36);
        // Keeps the squares at 14 by 14 in a row that is 36 high.
        row.Get<HorizontalLayout>()!.Stretch = false;
        row.Get<HorizontalLayout>()!.Alignment = Corner.Left;
        // Steps by number, so the rarities from Common to Arcane must follow each other without a
        // gap; a gap would appear as a bare number.
        for (ItemRarity rarity = ItemRarity.Common; rarity <= ItemRarity.Arcane; rarity++)
        {
            row.AddImage($"{rarity}", Rectangle.Sized(14, 14), Shapes.Small, rarity.GetColor());
            row.AddText("Name", Rectangle.Fitted(), $"{rarity}  ", TextStyles.Small with { Weight = FontWeight.SemiBold });
        }

        row.AddShortage("Short", Rectangle.Fitted()).Follow(static () => LocalizedTerms.Inventory.NotEnoughFunds.With(85));
    }

    static void AddPeople(SceneObject page)
    {
        SceneObject column = AddRow(page, "Friends: online · away · offline", 0, 278, 400, 220);
        // AddRow has put a horizontal layout here. It has to go, so that the vertical one alone
        // arranges the friends.
        World.Current.Destroy(column.Get<HorizontalLayout>()!);
        column.Add(new VerticalLayout { Spacing = Space.Tight });
        // The comparison swaps a and b, which turns FriendOrder around: what it sorts last comes
        // first here. Four rows of 52 take 208 of the height of 220, which leaves 12 for three
        // gaps.
        foreach (Vorn.Friends.Friend friend in InventedPeople.Friends.Order(Comparer<Vorn.Friends.Friend>.Create(static (a, b) => Friends.FriendOrder.Instance.Compare(b, a))).Take(4))
        {
            var row = column.AddFriendRow(friend.Name, 52, new Friends.FriendRowView());
            row.Bind(friend);
            // A game with a relay can be joined, and who is merely online can be invited. So Clara
            // gets "Join", Greta "Invite", and Vesna and Felix no action.
            row.SetAction(friend.PlayInGame?.RelayGame != null ? LocalizedTerms.FriendActions.Join : friend.OnlineStatus == Vorn.Player.OnlineStatus.StateOnline ? "Invite" : null);
        }
    }

    static void AddSettings(SceneObject page)
    {
        // Three rows of 56 take 168 of the 180, which leaves 12 for two gaps.
        SceneObject column = AddRow(page, "A setting, and its controls", 436, 278, 796, 180);
        World.Current.Destroy(column.Get<HorizontalLayout>()!);
        column.Add(new VerticalLayout { Spacing = Space.Tight });
        var quality = new RadioButtonGroup<int>();
        column.AddSetting("Effects", static () => "Effects", height: 56).AddRadioGroup("Field", Rectangle.Fill(), quality);
        // The options are places in this array, so 2 reads "Medium". A value outside 0 to 3 would
        // throw.
        quality.SetFormatter(static value => ((string[])["Lowest", "Low", "Medium", "High"])[value]);
        quality.SetOptions([0, 1, 2, 3]);
        quality.Value = 2;
        var volume = new IntSlider();
        column.AddSetting("Volume", static () => "Volume", height: 56).AddNumberSlider("Field", Rectangle.Fill(), volume, 0, 100);
        volume.Value = 70;
        SceneObject last = column.AddElement("Last", Rectangle.Sized(0, 56));
        last.Add(new HorizontalLayout { Spacing = Space.Tight });
        // One flag picks both caption and value: "Voice chat" is on, "Frames per second" is off.
        foreach (bool isOn in (bool[])[true, false])
        {
            SceneObject half = last.AddElement("Half", Rectangle.Sized(0, 0, grow: 1));
            half.Add(new VerticalLayout());
            half.AddSetting("Toggle", () => isOn ? "Voice chat" : "Frames per second", 64, 56).AddToggle("Field", Rectangle.Fill()).Value = isOn;
        }
    }

    static void AddTextFields(SceneObject page)
    {
        SceneObject row = AddRow(page, "Text: empty · being written · wrong", 0, 532, 400, 44);
        row.AddTextField("Empty", Rectangle.Sized(0, 0, grow: 1), LocalizedTerms.Friends.SearchHint);
        TextField written = row.AddTextField("Written", Rectangle.Sized(0, 0, grow: 1));
        written.Value = "Anna";
        // Selected stays 0, so nothing is marked and the caret stands behind "Anna".
        written.Owner.Add(new GivesFocus());
        TextField wrong = row.AddTextField("Wrong", Rectangle.Sized(0, 0, grow: 1));
        wrong.Value = "0.01";
        // The mark is set by hand; nothing here checks the number.
        wrong.SetWrong(true);
    }

    static void AddSignals(SceneObject page)
    {
        SceneObject row = AddRow(page, "Line to a region: good · fair · poor · not known yet", 0, 616, 400, 40);
        // Null stands for a delay not known yet: the signal gets it as it is, the text shows dots.
        // Four pairs of 20 + 60 take 320 of the 400, and the rest is for the gaps.
        foreach (int? delay in (int?[])[24, 171, 263, null])
        {
            row.AddSignal("Signal", Rectangle.Sized(20, 0)).Show(delay);
            row.AddText("Delay", Rectangle.Sized(60, 0), delay == null ? "…" : $"{delay} ms", TextStyles.Strong);
        }
    }

    static void AddListStates(SceneObject page)
    {
        SceneObject row = AddRow(page, "Lists: loading · empty · not loaded", 436, 494, 580, 132);
        // No list drives these views, so each is switched on by hand where needed. The grounds
        // take 180 + 180 + 204 = 564 of 580, which leaves 16 for two gaps.
        AddGround(180).AddProgress(Rectangle.Fill()).Active = true;
        AddGround(180).AddEmptyView(Icons.Market).Element.Follow(static () => LocalizedTerms.Common.EmptyList);
        AddGround(204).AddRetry(Rectangle.Fill(Space.Medium)).View.Active = true;
        // Begins 16 after the row of lists, which ends at 436 + 580 = 1016, and closes with the
        // page's edge at 1232.
        SceneObject segments = AddRow(page, "One kind of a list", 1032, 494, 200, 40);
        var kind = new RadioButtonGroup<string>();
        segments.AddSegments("Kinds", Rectangle.Sized(0, 0, grow: 1), kind);
        kind.SetOptions(["Selling", "Buying"]);
        kind.Value = "Selling";

        SceneObject AddGround(float width) => row.AddPanel("Ground", Rectangle.Sized(width, 0), Colors.Night.WithAlpha(0.86f));
    }

    static void AddMoney(SceneObject page)
    {
        SceneObject row = AddRow(page, "Money, a filter, a count, what closes", 436, 650, 796, 32);
        row.Get<HorizontalLayout>()!.Stretch = false;
        row.Get<HorizontalLayout>()!.Alignment = Corner.Left;
        row.AddMoney("Coins", Rectangle.Fitted(), 17).Show(2480, CurrencyType.Coins);
        row.AddMoney("Gold", Rectangle.Fitted(), 17).ShowPrice(52.75m);
        row.AddChip("Filter", "Epic", ItemRarity.Epic.GetColor());
        Text count = row.AddCount("Count", Rectangle.Sized(0, 0));
        count.Write(3);
        // Write sets only the number. The badge around it is the parent and is switched on
        // separately.
        count.Owner.Parent!.Active = true;
        row.AddEscape("Close", Rectangle.Sized(0, 0));
        // The width is given as 0 and comes from the tabs through FitWidth.
        TabBar tabs = row.AddTabBar("Tabs", new Rectangle { SizeDelta = new(0, Space.Control), FitWidth = true });
        SimpleTabButton open = tabs.AddTabButton("Items", static () => LocalizedTerms.Menu.Items);
        open.SetSelected(true);
        open.SetNotificationCount(2);
        tabs.AddTabButton("Shop", static () => LocalizedTerms.Menu.Shop).SetSelected(false);
    }

    /// <summary>Parts beside each other, with what they show above them. Places count from the upper left corner.</summary>
    static SceneObject AddRow(SceneObject page, string caption, float x, float y, float width, float height)
    {
        // The caption is 15 high and the row begins 19 below y, which leaves 4 between them. The
        // height given is the row's alone: one at 12 with a height of 140 ends at 171, so the
        // next, at 190, is clear of it.
        page.AddText("Caption", Rectangle.At(Corner.TopLeft, x, y, width, 15), caption, TextStyles.Caption);
        SceneObject row = page.AddElement(caption, Rectangle.At(Corner.TopLeft, x, y + 19, width, height));
        row.Add(new HorizontalLayout { Spacing = Space.Small });
        return row;
    }
}
