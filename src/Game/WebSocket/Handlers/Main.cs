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
            case "message" when message.FindNumber("minutes") is { } minutes:
                Announce(LocalizedTerms.Notifications.ServerCloses.With(minutes));
                break;
        }
    }

    /// <summary>A dialog would take the mouse away from somebody who fights.</summary>
    static void Announce(string text)
    {
        if (GameController.Instance is { GameView: { } screens })
            screens.GetView<AlertView>().ShowAlert(text);
        else
            Dialogs.ShowAlert(LocalizedTerms.Common.Notice, text);
    }

    void TakeProfile(FoxieMessage message)
    {
        bool isFirst = !services.Profile.IsLoaded;
        if (message.ContainsKey(ProfileKeys.Id))
            TakeWholeProfile(message);
        else
            services.Profile.Merge(message);
        if (isFirst)
            return;
        services.ProfileChanged.Invoke();
        services.ProfileRefreshed.Invoke();
    }

    /// <summary>Comes with each log-in, and opens the other doors.</summary>
    void TakeWholeProfile(FoxieMessage message)
    {
        services.Profile.Set(message);
        VornSignIn.Credentials = new TokenCredentials(services.Profile.GetText(ProfileKeys.SignInToken));
        if (RelayNetwork.IsInstalled)
            RelayNetwork.Client.Ticket = services.Profile.GetText(ProfileKeys.RelayTicket);
    }

    void TakeCatalogue(FoxieMessage message)
    {
        services.ServerConfig.Set(message);
        Dictionary<int, InventoryItemDefinition> definitions = ZurInventory.Definitions;
        definitions.Clear();
        foreach (string record in services.ServerConfig.GetRecords("items"))
        {
            string[] fields = RecordText.Split(';', record);
            var definition = new InventoryItemDefinition { Id = int.Parse(fields[0], CultureInfo.InvariantCulture), Name = fields[5] };
            AddPrice(CurrencyType.Coins, fields[2]);
            AddPrice(CurrencyType.Gold, fields[3]);
            if (fields[1].Length > 0)
                definition.Properties["collection"] = fields[1];
            if (fields[4] != "0")
                definition.Properties["rarity"] = fields[4];
            definitions[definition.Id] = definition;

            void AddPrice(CurrencyType currency, string price)
            {
                if (price != "0")
                    definition.BuyPrices[(int)currency] = int.Parse(price, CultureInfo.InvariantCulture);
            }
        }
    }
}
