/*
 * Passes each call on to another IServicesSocket and writes the texts sent and received into a
 * list of the caller's, where a test can examine them later.
 */
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Tests.Services;

/// <summary>Writes down what passes.</summary>
sealed class OverheardSocket(IServicesSocket line, List<string> heard) : IServicesSocket
{
    public bool IsOpen => line.IsOpen;

    public DateTimeOffset? ServerTime => line.ServerTime;

    public Task Connect(CancellationToken cancellation) => line.Connect(cancellation);

    public Task Send(string text, CancellationToken cancellation)
    {
        // A send may overlap a receive, and a List can't take two additions at once. The text is
        // noted before it goes out.
        lock (heard)
            heard.Add(text);
        return line.Send(text, cancellation);
    }

    public async Task<string?> Receive(CancellationToken cancellation)
    {
        string? text = await line.Receive(cancellation);
        lock (heard)
            heard.Add(text ?? "the end");
        return text;
    }

    public Task Close() => line.Close();

    public Task<byte[]?> LoadPicture(string id, CancellationToken cancellation) => line.LoadPicture(id, cancellation);

    public void Dispose() => line.Dispose();
}
