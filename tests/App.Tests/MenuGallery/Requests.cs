using Quorvane.Zandrove.App.MenuGallery;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Tests.MenuGallery;

/// <summary>What a page of the gallery asks the invented server for.</summary>
static class Requests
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

    /// <summary>The same with a refusal.</summary>
    public static List<FoxieMessage> Refuse(string type, Refusal reason) => Hear(type, (FoxieMessage.ErrorKey, (int)reason));
}
