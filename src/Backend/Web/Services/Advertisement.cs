using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>The advertisement as games get it, and its picture under an id that changes with it: games keep what they have loaded.</summary>
sealed class Advertisement(AdvertisementData data)
{
    readonly byte[] picture = SeedData.ReadPicture(data.Picture);

    string Id => Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(picture))[..32];

    public byte[]? FindPicture(string id) => id == Id ? picture : null;

    public FoxieMessage ToMessage() => new()
    {
        [AdvertisementKeys.Picture] = Id,
        [AdvertisementKeys.Title] = Table(data.Title),
        [AdvertisementKeys.Description] = Table(data.Description),
        [AdvertisementKeys.Skip] = Table(data.Skip),
        [AdvertisementKeys.Go] = Table(data.Go),
        [AdvertisementKeys.Address] = data.Address,
        [AdvertisementKeys.Seconds] = data.Seconds,
    };

    static FoxieMessage Table(IReadOnlyDictionary<string, string> texts)
    {
        var table = new FoxieMessage();
        foreach (var (language, text) in texts)
            table[language] = text;
        return table;
    }
}
