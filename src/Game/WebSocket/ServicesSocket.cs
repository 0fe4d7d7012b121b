/*
 * Carries text messages over one web socket and loads pictures over HTTP, both through connections
 * that ServerLine.Open makes with the same certificate check. Connect comes first; then each
 * Receive gives one whole message, or null once the server closes. Receive keeps its task, which
 * WaitForEnd picks up to read on until that null. Dispose ends the socket and the HTTP client
 * together.
 */
using System.Net;
using System.Net.Security;
using System.Net.WebSockets;
using System.Text;
using Quorvane.RpcSupport;

namespace Quorvane.Zandrove.Websocket;

/// <summary>A line to a real server. Its port is that of the services SDK.</summary>
/// <param name="check">Judges the server's certificate, which a server on this machine doesn't need.</param>
/// <param name="findTrust">For <see cref="TrustServer"/>.</param>
public sealed class ServicesSocket(string host, int port, RemoteCertificateValidationCallback check, Func<Action?>? findTrust = null) : IServicesSocket
{
    const int MostBytes = 16 << 20;
    const int MostBytesOfPicture = 1 << 20;
    const int BytesAtOnce = 16 << 10;

    /// <summary>Of this game to the server, the line among them. A list with many faces would take all that the server has for one household.</summary>
    const int MostConnections = 5;

    /// <summary>
    /// Serves as ping interval and as ping timeout: a server gone silent is given up after about 20
    /// seconds, 10 until the ping and 10 without an answer.
    /// </summary>
    static readonly TimeSpan Silence = TimeSpan.FromSeconds(10);

    readonly ClientWebSocket line = new();
    Task<string?> receiving = Task.FromResult<string?>(null);

    /// <summary>Encryption is the line's own business, so the addresses say nothing of it.</summary>
    readonly HttpClient http = new(new SocketsHttpHandler
    {
        UseProxy = false,
        AllowAutoRedirect = false,
        MaxConnectionsPerServer = MostConnections,
        ConnectCallback = async (_, cancellation) => (await ServerLine.Open(host, port, check, cancellation)).Stream,
    })
    {
        MaxResponseContentBufferSize = MostBytesOfPicture,
    };

    public bool IsOpen => line.State == WebSocketState.Open;

    public DateTimeOffset? ServerTime { get; private set; }

    public async Task Connect(CancellationToken cancellation)
    {
        // Options can't be changed once connecting has begun. Without this one the headers of the
        // answer, and with them the date for ServerTime, would not be kept.
        line.Options.CollectHttpResponseDetails = true;
        line.Options.KeepAliveInterval = Silence;
        line.Options.KeepAliveTimeout = Silence;
        await line.ConnectAsync(AddressOf("ws", "/"), http, cancellation).ConfigureAwait(false);
        if (line.HttpResponseHeaders?.TryGetValue("Date", out IEnumerable<string>? dates) == true && DateTimeOffset.TryParse(dates.First(), out DateTimeOffset date))
            ServerTime = date;
        line.HttpResponseHeaders = null;
    }

    public Task Send(string text, CancellationToken cancellation) =>
        line.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, endOfMessage: true, cancellation);

    public Task<string?> Receive(CancellationToken cancellation) => receiving = ReceiveText(cancellation);

    /// <summary>
    /// Sends the close frame without waiting for the server's own; WaitForEnd reads up to that one.
    /// </summary>
    public Task Close() => line.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "", CancellationToken.None);

    public Action? TrustServer => findTrust?.Invoke();

    public async Task WaitForEnd()
    {
        // A web socket takes one receive at a time, so the one still running is awaited before
        // another starts. If it failed or was cancelled, its exception comes out here. Before the
        // first Receive the stored task gives null, and this returns at once.
        while (await receiving.ConfigureAwait(false) != null)
            receiving = ReceiveText(CancellationToken.None);
    }

    public async Task<byte[]?> LoadPicture(string id, CancellationToken cancellation)
    {
        using HttpResponseMessage answer = await http.GetAsync(AddressOf("http", PicturePath.Folder + id), cancellation).ConfigureAwait(false);
        if (answer.StatusCode == HttpStatusCode.NotFound)
            return null;
        // Every failure status but 404 throws, redirects included, since they aren't followed. A
        // picture larger than MostBytesOfPicture already fails in GetAsync, which buffers the
        // whole answer.
        return await answer.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync(cancellation).ConfigureAwait(false);
    }

    public void Dispose()
    {
        line.Dispose();
        http.Dispose();
    }

    async Task<string?> ReceiveText(CancellationToken cancellation)
    {
        byte[] buffer = new byte[BytesAtOnce];
        int length = 0;
        while (true)
        {
            // Grows only when full, since a receive needs free space to put bytes in: a message of
            // 40,000 bytes takes the buffer from 16,384 over 32,768 to 65,536.
            if (length == buffer.Length)
                Array.Resize(ref buffer, buffer.Length * 2);
            ValueWebSocketReceiveResult received = await line.ReceiveAsync(buffer.AsMemory(length), cancellation).ConfigureAwait(false);
            if (received.MessageType == WebSocketMessageType.Close)
                return null;
            length += received.Count;
            if (length > MostBytes)
                throw new InvalidDataException($"The services sent a message of more than {MostBytes} bytes.");
            // Decoded only when whole, because the bytes of one character may be split between two
            // receives.
            if (received.EndOfMessage)
                return Encoding.UTF8.GetString(buffer, 0, length);
        }
    }

    Uri AddressOf(string scheme, string path) => new UriBuilder(scheme, host, port, path).Uri;
}
