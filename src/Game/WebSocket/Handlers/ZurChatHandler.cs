/*
 * Hands each incoming private message to the listeners of ChatMessageReceived, after
 * ParseChatMessage has read its record; other methods, or a message without a record, are ignored.
 */
namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>Private messages that arrive.</summary>
sealed class ZurChatHandler(FoxieVorn services) : ZurHandler
{
    public override void Handle(string method, FoxieMessage message)
    {
        if (method == "message" && message.FindText("message") is { } record)
            services.ChatMessageReceived.Invoke(FoxieVorn.ParseChatMessage(record));
    }
}
