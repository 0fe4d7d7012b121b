/*
 * Takes in the state that the server sends unasked. A profile message either replaces the stored
 * profile or is merged into it, and then listeners are told; a catalogue message rebuilds the
 * shared item definitions; a notice of closing is shown to the player. The profile is stored
 * before anything reads from it or hears of it.
 */
using System.Globalization;
using Quorvane.Vorn;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Inventory;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>The player's profile, the catalogue, and what the server tells everybody.</summary>
sealed class Main(FoxieVorn services) : ZurHandler
{
    public override void Handle(string method, FoxieMessage message)
    {
        switch (method)
        {
            case "profile":
                TakeProfile(message);
                break;
            case "catalogue":
                TakeCatalogue(message);
                break;
            // This case must stand before the next one, which takes any number of minutes, zero
            // too. A message without minutes matches neither.
            case "message" when message.FindNumber("minutes") == 0:
                services.IsServerClosed = true;
                AlertView.ShowOverScenes(LocalizedTerms.Notifications.ServerClosesNow);
                break;
            case "message" when message.FindNumber("minutes") is { } minutes:
                Announce(LocalizedTerms.Notifications.ServerCloses.With(minutes));
                break;
        }
    }

    /// <summary>A dialog would take the mouse away from somebody who fights, and a line of the match isn't seen behind its last screens.</summary>
    static void Announce(string text)
    {
        if (GameController.Instance != null)
            AlertView.ShowOverScenes(text);
        else
            Dialogs.ShowAlert(LocalizedTerms.Common.Notice, text);
    }

    void TakeProfile(FoxieMessage message)
    {
        // Both are read before the profile is touched, because storing it may change IsLoaded. The
        // player's id marks a whole profile; without it the message holds only changes.
        bool isFirst = !services.Profile.IsLoaded, isWhole = message.ContainsKey(ProfileKeys.Id);
        if (isWhole)
            TakeWholeProfile(message);
        else
            services.Profile.Merge(message);
        // The first profile raises none of these events.
        if (isFirst)
            return;
        services.ProfileChanged.Invoke();
        services.ProfileRefreshed.Invoke();
        if (isWhole)
            TellOfTheRest();
    }

    /// <summary>Nobody knows what has changed while the line was away.</summary>
    void TellOfTheRest()
    {
        // A whole profile doesn't say what differs from the one before, so lobby, balance and
        // items are all announced as changed.
        services.LobbyChanged.Invoke();
        if (!InventoryManager.IsCreated)
            return;
        InventoryManager.Instance.BalanceChanged.Invoke();
        InventoryManager.Instance.ItemsChanged.Invoke();
    }

    /// <summary>Comes with each log-in, and opens the other doors.</summary>
    void TakeWholeProfile(FoxieMessage message)
    {
        // This comes first: the credentials and the relay ticket below are read from the stored
        // profile.
        services.Profile.Set(message);
        VornSignIn.Credentials = new TokenCredentials(services.Profile.GetText(ProfileKeys.SignInToken)) { Account = services.Profile.GetText(ProfileKeys.Id) };
        if (RelayNetwork.IsInstalled)
            RelayNetwork.Client.Ticket = services.Profile.GetText(ProfileKeys.RelayTicket);
    }

    void TakeCatalogue(FoxieMessage message)
    {
        services.ServerConfig.Set(message);
        Dictionary<int, InventoryItemDefinition> definitions = ZurInventory.Definitions;
        // The shared dictionary is refilled in place, so items that are missing from the new
        // catalogue disappear.
        definitions.Clear();
        foreach (string record in services.ServerConfig.GetRecords(CatalogueKeys.Items))
        {
            ItemDefinitionText item = ItemDefinitionText.Read(record);
            var definition = new InventoryItemDefinition { Id = item.Id, Name = item.Name };
            // Only a price above zero gets an entry: 500 coins and 0 gold give an item with a coin
            // price alone.
            if (item.Coins > 0)
                definition.BuyPrices[(int)CurrencyType.Coins] = item.Coins;
            if (item.Gold > 0)
                definition.BuyPrices[(int)CurrencyType.Gold] = item.Gold;
            if (item.Collection.Length > 0)
                definition.Properties["collection"] = item.Collection;
            // Stored as the number of the rarity, not its name; None leaves the property out.
            if (item.Rarity != ItemRarity.None)
                definition.Properties["rarity"] = ((int)item.Rarity).ToString(CultureInfo.InvariantCulture);
            // If an id comes twice, the later record wins.
            definitions[definition.Id] = definition;
        }
    }
}
