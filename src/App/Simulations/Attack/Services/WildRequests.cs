using System.Reflection;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Simulations.Attack.Services;

/// <summary>
/// Every request that the menus and a match can send, with whatever may do harm in it: the numbers of others' things, offers and lobbies, odd
/// amounts, texts that look like records or pages, and values of the wrong kind.
/// </summary>
/// <param name="players">The ids of those who are to suffer.</param>
sealed class WildRequests(Random random, string[] players)
{
    /// <summary>The first things, offers and lobbies of a new store have such numbers.</summary>
    const int MostNumbers = 400;

    const string Fault = "<b>' or 1=1;--%;|#,\0\n\ud83d{0}../";

    /// <summary>All keys that any request is read by.</summary>
    static readonly string[] Numbers = ["count", "state", "status", "page", "pageSize", "kind", "experience", "team"];
    static readonly string[] Texts = ["userId", "text", "name", "code", "room", "word", "before", "afterId", "picture", "property"];
    static readonly string[] Moneys = ["price", "afterPrice"];

    static readonly string[] types =
    [
        .. typeof(FoxieTypes).GetFields(BindingFlags.Public | BindingFlags.Static).Select(static field => (string)field.GetRawConstantValue()!)
            .Where(static type => type.Length > 0 && char.IsLower(type[0]) && type is not (FoxieTypes.LogIn or FoxieTypes.Batch)),
    ];

    public FoxieMessage Next()
    {
        var request = new FoxieMessage(types[random.Next(types.Length)]);
        Add(request, "id", AnyNumber());
        foreach (string key in Numbers)
            Add(request, key, random.Next(3) == 0 ? AnyNumber() : random.Next(4));
        foreach (string key in Texts)
            Add(request, key, AnyText());
        foreach (string key in Moneys)
            Add(request, key, random.Next(3) == 0 ? AnyText() : $"{random.Next(-5, 5000) / 100m}");
        Add(request, "own", random.Next(2) == 0);
        Add(request, "away", random.Next(2) == 0);
        Add(request, "ids", Enumerable.Range(0, random.Next(12)).Select(_ => (object?)AnyNumber()).ToArray());
        Add(request, "player", new object?[] { AnyNumber(), AnyNumber() });
        Add(request, "weapons", new FoxieMessage { [$"{AnyNumber()}"] = new object?[] { AnyNumber(), AnyNumber(), AnyNumber(), AnyNumber() } });
        Add(request, "value", random.Next(3) switch { 0 => AnyNumber(), 1 => AnyText(), _ => new object?[] { AnyText(), AnyText() } });

        if (random.Next(2) == 0)
            Add(request, "userId", players[random.Next(players.Length)]);

        // Offers, lobbies and some others have texts for numbers.
        if (random.Next(3) == 0)
            request["id"] = $"{request.GetValueOrDefault("id")}";
        return request;
    }

    void Add(FoxieMessage request, string key, object? value)
    {
        int chance = random.Next(40);
        if (chance > 0)
            request[key] = chance == 1 ? new FoxieMessage { [key] = value } : value;
    }

    object AnyNumber() => random.Next(8) switch
    {
        0 => -1,
        1 => int.MaxValue,
        2 => int.MinValue,
        3 => long.MaxValue,
        4 => 401 + random.Next(200),   // kinds of things
        _ => random.Next(MostNumbers),
    };

    string AnyText() => random.Next(8) switch
    {
        0 => "",
        1 => Fault,
        2 => new string('%', 1000),
        3 => new string('w', 5000),
        4 => RoomText.Of("eu", "match"),
        5 => "WELCOME",
        6 => $"{random.Next(MostNumbers)}",
        _ => players[random.Next(players.Length)],
    };
}
