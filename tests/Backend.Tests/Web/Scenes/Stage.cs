using System.Globalization;
using System.Text.RegularExpressions;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Tests.Support;
using Quorvane.Backend.Web;
using Quorvane.Relay;
using Quorvane.Services.Tests.Support;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Tests.Web.Scenes;

/// <summary>Anna, Boris, Clara and David with lines to the services, and a clock that the scene moves.</summary>
sealed partial class Stage : IAsyncDisposable
{
    static readonly string[] names = ["Anna", "Boris", "Clara", "David"];

    /// <summary>What is another one each time, or too long to read.</summary>
    static readonly string[] untold = [FoxieMessage.TypeKey, FoxieMessage.RequestIdKey, ProfileKeys.SignInToken, ProfileKeys.RelayTicket];

    /// <summary>Between two steps, so that nobody does anything too often.</summary>
    static readonly TimeSpan pause = TimeSpan.FromSeconds(10);

    static readonly SeedData files = SeedData.Load();

    /// <summary>What everybody has: ten rare things, another medal and kit of music, a case and a box.</summary>
    static readonly int[] things = [11002, 13003, 15005, 32003, 35003, 44001, 46003, 46004, 48002, 51003, 102, 501, 301, 401];

    readonly TestServices services = new(files with { Accounts = files.Accounts with { StartingItems = things, StartingBalance = new AmountsData { Coins = 1000, Gold = 1000 } }, Market = files.Market with { Offers = [] } });
    readonly RpcDoor port;
    readonly Dictionary<string, WebPlayer> players = [];
    readonly Dictionary<string, string> ids = [];

    public Stage()
    {
        // The doors have a clock of their own: what a request takes is measured, and the scene's would leap meanwhile.
        port = new RpcDoor(new RpcDoorSettings { Port = 0 }, services.Log);
        _ = new WebServices(services.Rules, new WebDoor(port, services.Log));
        port.Start();
    }

    /// <summary>What the services have written into their log: why something failed.</summary>
    public IEnumerable<string> Complaints => services.Log.Lines.Select(static line => $"The services say: {line}");

    public async Task Open()
    {
        foreach (string name in names)
            await Come(name);
        await Hear();
    }

    /// <summary>"Anna sendMessage userId=&lt;Boris&gt; text="hello"", "Boris goes", "Boris comes" or "3 minutes pass".</summary>
    /// <returns>What everybody is told.</returns>
    public async Task<List<string>> Do(string step)
    {
        services.Clock.Advance(pause);
        string[] words = step.Split(' ', 3);
        if (words is [var minutes, "minutes", "pass"])
        {
            services.Clock.Advance(TimeSpan.FromMinutes(int.Parse(minutes, CultureInfo.InvariantCulture)));
            return await Hear();
        }

        string name = words[0];
        if (words is [_, "comes"])
            return [$"{name} finds {Tell(await Come(name))}", .. await Hear()];
        if (words is [_, "goes"])
        {
            await players[name].SayGoodbye();
            players.Remove(name, out WebPlayer? gone);
            gone!.Dispose();
            await Until.True(() => !services.Rules.Players.IsOnline(ids[name]), $"{name} is gone");
            await services.Rules.Players.CheckPresence(ids[name]);   // by now everybody was told
            return await Hear();
        }

        var request = new FoxieMessage(words[1]);
        foreach (Match part in Part().Matches(words.Length > 2 ? words[2] : ""))
            request[part.Groups[1].Value] = Read(part.Groups[2].Value, ids[name]);
        FoxieMessage answer = await players[name].Ask(request);
        string told = answer.FindNumber(FoxieMessage.ErrorKey) is { } reason ? $"is refused: {(Refusal)reason}" : $"is answered {Tell(answer)}".TrimEnd();
        return [$"{name} {told}", .. await Hear()];
    }

    public async ValueTask DisposeAsync()
    {
        foreach (WebPlayer player in players.Values)
            player.Dispose();
        await port.DisposeAsync();
        services.Dispose();
    }

    /// <returns>Their profile.</returns>
    async Task<FoxieMessage> Come(string name)
    {
        WebPlayer player = players[name] = await new WebPlayer(name.ToLowerInvariant()).Connect(port.Port);
        string answer = await player.LogIn();
        FoxieMessage profile = player.Read(answer)?.FindTable("1") ?? throw new InvalidOperationException($"{name} isn't let in, and hears only \"{answer}\".");
        ids[name] = profile.FindText(ProfileKeys.Id)!;
        return profile;
    }

    /// <summary>What the services have said by themselves since the last time. It comes before the answer to another question.</summary>
    async Task<List<string>> Hear()
    {
        var heard = new List<string>();
        foreach (string name in names.Where(players.ContainsKey))
        {
            WebPlayer player = players[name];
            await player.Ask(new FoxieMessage(FoxieTypes.CheckRoom));
            heard.AddRange(player.Heard.SelectMany(static message => message.Type == FoxieTypes.Batch ? message.Values.OfType<FoxieMessage>() : [message])
                .Select(message => $"{name} hears {message.Type!.Split('_')[^1]} {Tell(message)}"));
            player.Heard.Clear();
        }

        return heard;
    }

    [GeneratedRegex("""(\w+)=(\{.*?\}|\(.*?\)|<.*?>|".*?"|\S+)""")]
    private static partial Regex Part();

    /// <summary>Lobbies, pictures and secrets: each is another one in each run.</summary>
    [GeneratedRegex("[0-9a-f]{20,}")]
    private static partial Regex Random();

    object? Read(string value, string asker) => value switch
    {
        "true" => true,
        "false" => false,
        ['"', .. var text, '"'] => text,
        ['(', .. var list, ')'] => list.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(one => Read(one, asker))
            .Select(static one => long.TryParse(one as string, out long number) ? number : one),
        ['{', .. var entry, '}'] => new FoxieMessage { [entry.Split('=')[0]] = Read(entry.Split('=')[1], asker) },
        ['<', .. var who, '>'] when ids.TryGetValue(who, out string? id) => id,
        ['<', .. var whose, '>'] when whose.StartsWith("lobby of ", StringComparison.Ordinal) => services.Rules.Players.PresenceOf(ids[whose["lobby of ".Length..]]).LobbyId,
        ['<', .. var kind, '>'] when int.TryParse(kind, out int definition) =>
            $"{services.Rules.Inventory.Of(asker).Items.FirstOrDefault(item => item.Definition == definition)?.Id}",   // a thing of theirs
        ['<', .. var where, '>'] => RelayTicket.SignPlace(asker, where, services.Clock.GetUtcNow().AddHours(1), TestServices.RelayKey),   // the relay's word that they are there
        _ => value,
    };

    string Tell(FoxieMessage message)
    {
        var fields = message.Where(static field => !untold.Contains(field.Key)).OrderBy(static field => field.Key, StringComparer.Ordinal);
        return string.Join(' ', fields.Select(field => $"{Tell((object)field.Key)}={Tell(field.Value)}"));
    }

    string Tell(object? value) => value switch
    {
        FoxieMessage table => $"{{{Tell(table)}}}",
        List<object?> list => $"({string.Join(", ", list.Select(Tell))})",
        string text => ids.Aggregate(Random().Replace(text, "…"), static (told, player) => told.Replace(player.Value, player.Key, StringComparison.Ordinal)),
        _ => string.Create(CultureInfo.InvariantCulture, $"{value}"),
    };
}
