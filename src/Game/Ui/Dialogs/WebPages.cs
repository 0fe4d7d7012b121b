using Quorvane.Engine;

namespace Quorvane.Zandrove;

/// <summary>Pages beside the game. Their addresses are settings; who has none shows no button.</summary>
public static class WebPages
{
    /// <summary>Where no browser opens, the player reads the address.</summary>
    public static void Open(string address)
    {
        if (!World.Current.Device.OpenAddress(address))
            Dialogs.ShowAlert(LocalizedTerms.Common.Notice, LocalizedTerms.Common.NoBrowser.With(address));
    }
}
