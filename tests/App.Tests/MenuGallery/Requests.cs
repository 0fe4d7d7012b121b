using System.Text;
using System.Text.RegularExpressions;
using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>What a page of the gallery asks the invented server for.</summary>
static partial class Requests
{
    /// <summary>From now on, answers each request of a kind alike.</summary>
    /// <returns>Those that have come.</returns>
    public static List<FoxieMessage> Hear(string type, params (string Key, object? Value)[] answer)
    {
        var heard = new List<FoxieMessage>();
        InventedServices.Current!.Answers[type] = request =>
        {
            heard.Add(request);
            var message = new FoxieMessage();
            foreach (var (key, value) in answer)
                message[key] = value;
            return message;
        };
        return heard;
    }

    /// <summary>The server says something by itself.</summary>
    /// <param name="words">
    /// The message's type, then its entries: <c>ZurFriendsHandler_update player=&lt;Emma&gt;</c>. An entry may be one of a table that the player has,
    /// whose others stay: <c>ZurLobbyHandler/joinable=0</c>. Lists stand in parentheses, and tables in them as JSON without blanks.
    /// </param>
    public static void Tell(string words)
    {
        string[] parts = words.Split(' ');
        var message = new FoxieMessage(parts[0]);
        foreach (string[] entry in parts[1..].Select(static part => part.Split('=', 2)))
        {
            if (entry[0].Split('/') is [var table, var key])
                ((FoxieMessage)(message[table] = message.FindTable(table) ?? FoxieMessage.FromJson(InventedServices.Current!.Profile.FindTable(table)!.ToJson()))!)[key] = Read(entry[1]);
            else
                message[entry[0]] = Read(entry[1]);
        }

        InventedServices.Current!.Push(message);
    }

    static object? Read(string value) => value switch
    {
        "null" => null,
        ['(', .. var list, ')'] => list.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(Read).ToList(),
        ['[', ..] => FoxieMessage.FromJson(Encoding.ASCII.GetBytes($"{{\"list\":{value}}}"))!["list"],
        _ when int.TryParse(value, out int number) => number,
        ['<', .. var name, '>'] => InventedProfile.Player(name).Write(),
        _ => Person().Replace(value.Trim('"'), static found => RecordText.Join('%', InventedProfile.Player(found.Groups[1].Value).Write())),
    };

    [GeneratedRegex("<(.+?)>")]
    private static partial Regex Person();

    /// <summary>The same as <see cref="Hear"/> with a refusal.</summary>
    public static List<FoxieMessage> Refuse(string type, Refusal reason) => Hear(type, (FoxieMessage.ErrorKey, (int)reason));
}
