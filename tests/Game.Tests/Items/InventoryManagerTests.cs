/*
 * Tests the player's inventory against scripted server messages. The constructor logs in and
 * pushes a profile of five things; the tests then change something, push an answer or a newer
 * state, and step the game so that messages travel. Changes show at once in the local list, and a
 * refusal has to undo just those. The later tests push catalogues and check what is derived from
 * them: rarity, the soldier's weapon, case contents and names.
 */
using Quorvane.Backend;
using Quorvane.Engine.Tests;
using Quorvane.Vorn;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Marketplace;
using Quorvane.Zandrove.Menu;
using Quorvane.Zandrove.Tests.WebSocket;
using Quorvane.Zandrove.Weapons;
using Quorvane.Zandrove.Websocket;
using Xunit;

namespace Quorvane.Zandrove.Tests.Items;

/// <summary>With a server whose answers the test writes.</summary>
public sealed class InventoryManagerTests : IDisposable
{
    readonly TestWorld game = new();
    readonly ScriptedServices server = new();

    public InventoryManagerTests()
    {
        FoxieVorn.Install(server.Open, new ServicesLogIn("test", 1)).Connect();
        // Each record is the thing's id, its definition and its state. State 1 is worn, 2 is new
        // and 0 is neither: "12;46003;2" is thing 12, a new M4 skin that isn't worn.
        server.Push(new FoxieMessage(FoxieTypes.Profile)
        {
            [ProfileKeys.Id] = "1",
            [ProfileKeys.Inventory] = new FoxieMessage
            {
                [ProfileKeys.Items] = new[] { "11;46001;1", "12;46003;2", "13;44001;1", "14;501;1", "15;101;0" },
                [ProfileKeys.Balances] = new[] { "10.5", "0" },
            },
        });
        // Things is empty of these records until the profile has come through, so the tests may
        // start only after these steps.
        game.Step(60);
    }

    static InventoryManager Things => InventoryManager.Instance;

    public void Dispose() => game.Dispose();

    [Fact]
    public void What_is_put_on_is_in_sight_at_once_and_taken_back_when_it_is_refused()
    {
        Assert.Equal((46001, 44001, 501, 0), (WornOn(WeaponId.M4), WornOn(WeaponId.AKR), Things.GetEquippedSoundId(), Things.GetEquippedBadgeId()));
        Task equipping = Things.SetEquipped(Thing(12), true);
        // No frame has passed yet. Both skins are for the M4, so putting on 12 takes off 11, and
        // 12 loses its mark as new.
        Assert.Equal(["0", "1", "1", "1", "0"], States());
        Assert.Equal((46003, 0), (WornOn(WeaponId.M4), Things.NewItemsCount));

        // The request has to reach the server first, as the answer below takes its request id from
        // the last message.
        game.Step(60);
        server.Push(new FoxieMessage(FoxieTypes.SetItemState) { [FoxieMessage.RequestIdKey] = server.Messages[^1].RequestId, [FoxieMessage.ErrorKey] = 3402 });
        game.Step(5);
        Assert.True(equipping.IsFaulted);
        // Both things go back, and 12 is new again, not merely taken off.
        Assert.Equal(["1", "2", "1", "1", "0"], States());
        Assert.Equal((46001, 1), (WornOn(WeaponId.M4), Things.NewItemsCount));
    }

    [Fact]
    public void What_is_refused_is_taken_back_also_when_something_else_has_come_meanwhile()
    {
        Task equipping = Things.SetEquipped(Thing(12), true);
        game.Step(60);
        // Thing 16 arrives between the request and its refusal. Restoring a copy of the whole list
        // would lose it.
        server.Push(new FoxieMessage(FoxieTypes.InventoryUpdate) { ["changes"] = new[] { new FoxieMessage { ["kind"] = (int)Websocket.InventoryChange.Item, ["record"] = "16;502;2" } } });
        server.Push(new FoxieMessage(FoxieTypes.SetItemState) { [FoxieMessage.RequestIdKey] = server.Messages[^1].RequestId, [FoxieMessage.ErrorKey] = (int)Refusal.NotOwned });
        game.Step(5);
        Assert.True(equipping.IsFaulted);
        Assert.Equal(["1", "2", "1", "1", "0", "2"], States());
    }

    [Fact]
    public void What_the_services_have_told_since_holds_over_a_request_that_nobody_answered()
    {
        // The connection breaks under the request, so no answer to it will come.
        server.BreaksUnderNextMessage = true;
        Task equipping = Things.SetEquipped(Thing(12), true);
        game.Step(180);
        server.Push(new FoxieMessage(FoxieTypes.Profile)
        {
            [ProfileKeys.Id] = "1",
            [ProfileKeys.Inventory] = new FoxieMessage { [ProfileKeys.Items] = new[] { "11;46001;0", "12;46003;1" }, [ProfileKeys.Balances] = new[] { "1", "2" } },
        });
        // Long enough for the request to be given up. Its failure must not bring back the old
        // states "1" and "2" over those of the newer profile.
        game.Step(1200);
        Assert.True(equipping.IsFaulted);
        Assert.Equal(["0", "1"], States());
    }

    [Fact]
    public void Only_new_things_lose_their_mark_and_nobody_waits_for_it()
    {
        int changes = 0;
        Things.ItemStatesChanged.Add(() => changes++);
        // Thing 11 is worn, not new, so this call changes nothing and sends nothing. The single
        // change and the single message below come from thing 12.
        Things.MarkSeen(Thing(11));
        Things.MarkSeen(Thing(12));
        game.Step(60);
        Assert.Equal((1, 0), (changes, Things.NewItemsCount));
        FoxieMessage told = Assert.Single(server.Messages);
        Assert.Equal((FoxieTypes.SetItemState, 12, 0), (told.Type, told.FindNumber("id"), told.FindNumber("state")));
    }

    [Fact]
    public async Task It_takes_ten_things_to_craft()
    {
        // One below and one above ten. The arrays hold nulls, so the count has to be checked
        // before any thing is looked at; another type of exception would fail the test.
        foreach (int count in new[] { 9, 11 })
            await Assert.ThrowsAsync<ArgumentException>(() => Things.CraftItems(new InventoryItem[count]));
    }

    [Fact]
    public void The_own_soldier_holds_the_rarest_skin_that_is_worn()
    {
        // The M4 Tiger is rarest at 6, but thing 12 isn't worn. Of the two worn skins the AKR's 4
        // beats the M4's 3.
        Assert.Equal((WeaponId.AKR, 44001), SkinOf("46001;;0;0;3;M4 Predator", "46003;;0;0;6;M4 Tiger", "44001;;0;0;4;AKR Sport"));
        // Now the worn M4 skin has 5 against 4, and the soldier changes weapon with it.
        Assert.Equal((WeaponId.M4, 46001), SkinOf("46001;;0;0;5;M4 Predator", "46003;;0;0;6;M4 Tiger", "44001;;0;0;4;AKR Sport"));

        (WeaponId?, int) SkinOf(params string[] catalogue)
        {
            server.Push(new FoxieMessage(FoxieTypes.Catalogue) { [CatalogueKeys.Items] = catalogue });
            game.Step(5);
            MenuSoldier own = OwnLook.Find();
            return (own.Weapon, own.Skin);
        }
    }

    /// <summary>The server may be newer than the game.</summary>
    [Theory]
    [InlineData(0, ItemRarity.None)]
    [InlineData(3, ItemRarity.Rare)]
    [InlineData(6, ItemRarity.Arcane)]
    [InlineData(7, ItemRarity.None)]
    public void A_rarity_that_nobody_knows_here_is_none(int sent, ItemRarity known)
    {
        // The fifth field is the rarity. 7 lies beyond the highest known one, and has to be read
        // as none instead of being cast to an undefined value.
        server.Push(new FoxieMessage(FoxieTypes.Catalogue) { [CatalogueKeys.Items] = new[] { $"44001;;0;0;{sent};AKR Sport" } });
        game.Step(5);
        Assert.Equal(known, ZurInventory.Definitions[44001].GetRarity());
    }

    [Fact]
    public void A_case_shows_just_what_the_services_draw_from()
    {
        Catalogue catalogue = ReadCatalogue();
        foreach (ItemData container in catalogue.Items.Where(static item => item.Odds != null))
        {
            // The contents are gathered rarity by rarity. Both lists are sorted before they are
            // compared, so order doesn't matter, but a missing or doubled thing does.
            IEnumerable<int> drawn = Enum.GetValues<ItemRarity>().SelectMany(rarity => catalogue.ContentsOf(container, rarity)).Select(static item => item.Id);
            Assert.Equal(drawn.Order(), InventoryManager.GetContents(ZurInventory.Definitions[container.Id]).Select(static thing => thing.Id).Order());
        }
    }

    /// <summary>
    /// ReadCatalogue runs before the first name is compared, and so fills the definitions that the
    /// check looks up.
    /// </summary>
    [Fact]
    public void Who_speaks_English_reads_the_names_of_the_catalogue() => Assert.All(ReadCatalogue().Items, static item => Assert.Equal(item.Name, ZurInventory.Definitions[item.Id].ShownName()));

    [Theory]
    [InlineData(71001, "Нож Blue Blood", "нож")]
    [InlineData(46001, "M4 Predator", "predator")]
    [InlineData(103, "Медаль помощи «Платина»", "платина")]
    [InlineData(105, "Медаль ветерана «Бронза»", "ветеран")]
    [InlineData(302, "Кейс Furious", "кейс")]
    public void Others_read_them_in_their_language_and_find_things_by_both(int id, string shown, string typed)
    {
        ItemData item = ReadCatalogue().Find(id)!;
        Localization.Language = "ru";
        InventoryItemDefinition thing = ZurInventory.Definitions[id];
        Assert.Equal(shown, thing.ShownName());
        // The typed text is a piece of the shown name in small letters, so the filter has to
        // ignore case.
        Assert.True(new NameFilter(typed).Matches(thing));
        // The catalogue's own name has to find the thing as well, though another language is set.
        Assert.True(new NameFilter(item.Name).Matches(thing));
    }

    /// <summary>The real one, as after a log-in.</summary>
    Catalogue ReadCatalogue()
    {
        Catalogue catalogue = SeedData.Load().Catalogue;
        // Sent as a message, so the definitions are filled by the same path as in the tests above.
        // The returned catalogue is the source to compare them with.
        server.Push(new FoxieMessage(FoxieTypes.Catalogue)
        {
            [CatalogueKeys.Items] = catalogue.Items.Select(static item => new ItemDefinitionText(item.Id, item.Collection ?? "", 0, 0, item.Rarity, item.Name).Write()).ToArray(),
        });
        game.Step(5);
        return catalogue;
    }

    static int WornOn(WeaponId weapon) => Things.GetEquippedSkinId(weapon);

    /// <summary>
    /// By the thing's own id, such as 12, not by its definition; an unknown id throws.
    /// </summary>
    static InventoryItem Thing(int id) => Things.Items.First(thing => thing.Id == id);

    static IEnumerable<string> States() => Things.Items.Select(thing => $"{thing.Flags}");
}
