/*
 * Serves one client connection with three loops side by side: one sends queued frames, one
 * receives requests, one watches for silence. Requests are started in the order they come, but
 * their answers aren't awaited there, so a slow one may be overtaken and the id tells the client
 * which is which. Answers and pushed events share one queue. Once the loops are over, requests
 * still running are waited for before the door lets the player go.
 */
using System.Net.Sockets;
using Google.Protobuf;
using Microsoft.Extensions.Logging;
using Quorvane.Backend.Doors;
using Quorvane.RpcSupport;
using Quorvane.RpcSupport.Protobuf;

namespace Quorvane.Backend.Rpc;

/// <summary>One connection of a client, as the handlers of its requests see it.</summary>
public sealed class RpcClient : DoorClient
{
    static readonly TimeSpan TimeForLastFrame = TimeSpan.FromSeconds(1);

    static readonly MessageParser<RpcRequest> Requests = RpcRequest.Parser.WithDiscardUnknownFields(true);

    readonly RpcDoor door;
    readonly FrameReader reader;
    readonly FrameWriter writer;
    readonly TimeProvider time;
    readonly ILogger log;

    /// <param name="beginning">What was read from the stream already.</param>
    internal RpcClient(RpcDoor door, Socket socket, Stream stream, ReadOnlySpan<byte> beginning, TimeProvider time, ILogger log)
        : base(socket, stream, door.Settings, door.Complaints, time)
    {
        this.door = door;
        this.log = log;
        this.time = time;
        reader = new FrameReader(stream, door.Settings.MaxFrameBytesBeforeSignIn, beginning);
        writer = new FrameWriter(frame => stream.WriteAsync(frame), door.Settings.MaxWaitingBytes);
    }

    /// <exception cref="RpcError401">Nobody has signed in yet.</exception>
    public string PlayerId => SignedInAs ?? throw new RpcError401();

    /// <summary>Binds the connection to a player. An older connection of the same player is closed.</summary>
    public void SignIn(string playerId)
    {
        // The larger frame limit comes only after binding: if that throws, the limit for strangers
        // stays.
        door.Bind(this, playerId);
        reader.MaxLength = door.Settings.MaxFrameBytes;
    }

    /// <summary>Whatever is sent during a request arrives before its answer.</summary>
    internal void Send(ReadOnlyMemory<byte> frame)
    {
        // Frames are queued and not awaited, so one slow client can't hold up a push to many. A
        // full queue closes the connection.
        if (!Ended && !writer.TryAdd(frame))
            Close("it reads too slowly");
    }

    /// <summary>Closes the connection when the client has been told why, or doesn't listen.</summary>
    internal async Task Dismiss(ReadOnlyMemory<byte> why)
    {
        Send(why);
        // In real time: a client that stopped reading must not keep its place.
        await Task.WhenAny(writer.Finish(), Task.Delay(TimeForLastFrame));
        Close();
    }

    /// <summary>Runs until the connection has ended and its last request is carried out.</summary>
    internal override async Task Serve()
    {
        await Task.WhenAll(Run(writer.Watch), Run(Receive), Run(Watch));
        await WaitForLastRequests(log);
        // Must come last: it may raise PlayerLeft, which promises that the player's last request
        // has ended.
        door.Leave(this);
    }

    async Task Receive(CancellationToken cancellation)
    {
        int requestsOfStranger = 0;
        while (await reader.Read(cancellation) is { } payload)
        {
            if (!Frames.IsMessage(payload))
            {
                // Answered without being charged to the rate or counted among a stranger's
                // requests.
                writer.TryAdd(Frames.Heartbeat);
                continue;
            }

            if (SignedInAs is null && ++requestsOfStranger > door.Settings.MaxRequestsBeforeSignIn)
                throw new InvalidDataException("a stranger asks too much");
            // Paid before parsing, by length: 4096 bytes cost 1 + 2 = 3 requests.
            await Rate.Take(payload.Length, cancellation);
            long start = time.GetTimestamp();
            RpcRequest request = Requests.ParseFrom(payload.Span);
            TimeSpan parsing = time.GetElapsedTime(start);
            await BeginRequest(cancellation);
            start = time.GetTimestamp();
            // Runs on this loop until the handler first has to wait, which keeps handlers starting
            // in order. That stretch is what the clock measures: 5 ms cost as much as 10 requests.
            // Later failures of the handler are caught inside Answer.
            _ = Answer(request, payload.Length);
            Rate.AddCost(0, parsing + time.GetElapsedTime(start));
        }
    }

    async Task Answer(RpcRequest request, int length)
    {
        var response = new RpcResponse { Id = request.Id };
        try
        {
            response.Result = await door.Find(request, length, this).Call(this, request.Params);
        }
        catch (RpcException refusal)
        {
            response.Exception = new Quorvane.RpcSupport.Protobuf.Exception { Code = refusal.Code, Detail = refusal.Detail };
        }
        catch (RefusedException refusal)
        {
            response.Exception = new Quorvane.RpcSupport.Protobuf.Exception { Code = (int)refusal.Reason };
        }
        catch (System.Exception error)
        {
            log.LogError(error, "{Service}.{Method} failed for {Player}.", request.Service, request.Method, SignedInAs ?? "a stranger");
            response.Exception = new Quorvane.RpcSupport.Protobuf.Exception { Code = 500 };
        }

        var answer = new ServerMessage { Response = response };
        int answerLength = answer.CalculateSize();
        // An answer of 32 KB costs 2 requests, charged even when it proves too long to send.
        Rate.AddCost(answerLength, TimeSpan.Zero);
        if (answerLength > Frames.MaxLength)
        {
            door.Complaints.Add($"{request.Service}.{request.Method} has {answerLength} bytes for {SignedInAs}; a client takes {Frames.MaxLength}.");
            answer.Response = new RpcResponse { Id = request.Id, Exception = new Quorvane.RpcSupport.Protobuf.Exception { Code = 500 } };
        }

        // Queued before the request counts as ended, because Serve waits for that before it
        // leaves.
        Send(Frames.Encode(answer));
        EndRequest();
    }

    /// <summary>Ends the connection when its client falls silent or never signs in.</summary>
    async Task Watch(CancellationToken cancellation)
    {
        const int looks = 6;
        // With a silence of 60 s there is a look every 10 s, and six in a row without new bytes
        // end the connection, 60 to 70 s after the last byte.
        using var timer = new PeriodicTimer(door.Settings.Silence / looks, time);
        long opened = time.GetTimestamp();
        long readBefore = 0;
        int silentLooks = 0;
        while (await timer.WaitForNextTickAsync(cancellation))
        {
            silentLooks = reader.BytesRead == readBefore ? silentLooks + 1 : 0;
            readBefore = reader.BytesRead;
            if (silentLooks >= looks)
                throw new TimeoutException($"silent for {door.Settings.Silence.TotalSeconds:0} s");
            // Checked only at a look, so a stranger may stay up to one look longer; heartbeats
            // don't extend this time.
            if (SignedInAs is null && time.GetElapsedTime(opened) > door.Settings.TimeToSignIn)
                throw new TimeoutException($"nobody signed in within {door.Settings.TimeToSignIn.TotalSeconds:0} s");
        }
    }
}
