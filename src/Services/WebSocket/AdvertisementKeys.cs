namespace Quorvane.Zandrove.Websocket;

/// <summary>What the catalogue says of the advertisement, by key. Its texts are tables: the language's short name, then the text.</summary>
public static class AdvertisementKeys
{
    /// <summary>The picture's id, as for players' pictures.</summary>
    public const string Picture = "picture";

    public const string Title = "title";
    public const string Description = "description";

    /// <summary>Stands on the button that leaves it.</summary>
    public const string Skip = "skip";

    /// <summary>Stands on the button that leads to <see cref="Address"/>.</summary>
    public const string Go = "go";

    public const string Address = "address";

    /// <summary>How long it stays before it can be skipped, in whole seconds.</summary>
    public const string Seconds = "seconds";
}
