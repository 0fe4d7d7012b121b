/*
 * Takes the game's place behind IObjectHost and keeps what arrives in a form that tests can
 * compare: "+" for a created object, "-" for a destroyed one, and ", earlier" after a replayed
 * call.
 */
namespace Quorvane.Relay.Tests;

/// <summary>Writes down what the game's side would get.</summary>
sealed class RecordingHost : IObjectHost
{
    public List<string> Events { get; } = [];

    public List<(int Length, double Time)> Streams { get; } = [];

    public byte[] State { get; set; } = [];

    public Action<string, MessageInfo>? Called { get; set; }

    public object? Take(RelayObject created)
    {
        Events.Add($"+{created}");
        return created.ViewId;
    }

    public void Return(RelayObject destroyed) => Events.Add($"-{destroyed}");

    public bool Call(string method, object?[] arguments, MessageInfo info)
    {
        Events.Add($"{method}({string.Join(", ", arguments)}) by {info.SenderActorNumber}{(info.IsReplay ? ", earlier" : "")}");
        Called?.Invoke(method, info);
        // A name other than "Unknown" gets true; the call is recorded either way.
        return method != "Unknown";
    }

    public bool WriteStream(RelayObject owned, out ReadOnlySpan<byte> update)
    {
        update = State;
        return true;
    }

    public void ReadStream(RelayObject changed, ReadOnlySpan<byte> update, double time) => Streams.Add((update.Length, time));
}
