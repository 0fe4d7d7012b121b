using System.Numerics;
using Quorvane.Relay;

namespace Quorvane.RelayServer.Simulation;

/// <summary>Messages that the relay can read and nobody should send: each is as dear as its sender could make it.</summary>
/// <param name="room">The room of the honest players.</param>
/// <param name="honest">How many of them there are, with the lowest numbers.</param>
public sealed class HostileMessages(Random random, string room, int honest)
{
    Random random = random;

    public const int Deeds = 10;

    const int HugeTableBytes = 36 * 1024;

    readonly string longFilter = string.Join(" AND ", Enumerable.Range(0, 60).Select(i => $"a{i % 10} IN ({i})"));
    int actorNumber;
    int objects;
    uint writes;

    /// <summary>From here on, the same messages follow for the same seed, but for the own number.</summary>
    public void Repeat(int seed)
    {
        random = new Random(seed);
        objects = 0;
    }

    /// <summary>Looks for the own number in what the relay answers.</summary>
    public void ReadAnswers(ReadOnlySpan<byte> batch)
    {
        var answers = new WireReader(batch);
        while (answers.Left > 0)
        {
            var answer = answers.Bytes(batch.Length);
            if (answer.IsEmpty || answer[0] != (byte)ServerMessage.RoomState)
                continue;
            var reader = new WireReader(answer[1..]);
            reader.Bool();
            reader.Text(Limits.NameBytes);
            actorNumber = (int)reader.UInt();
        }
    }

    public void WriteJoin(WireWriter message, string name)
    {
        WriteEntry(message, ClientMessage.JoinRoom, Table(random.Next(3) == 0 ? HugeTableBytes : 100)).Text(name).Bool(true);
        WriteSetup(message, 100);
    }

    /// <summary>Something that leads into a room, or out of one.</summary>
    public void WriteRequest(WireWriter message)
    {
        switch (random.Next(6))
        {
            case 0:
                WriteEntry(message, ClientMessage.CreateRoom, Table(HugeTableBytes / 2)).Text(Text(Limits.NameBytes));
                WriteSetup(message, HugeTableBytes / 4);
                break;
            case 1:
                WriteJoin(message, room);
                break;
            case 2:
                message.Byte((byte)ClientMessage.LeaveRoom);
                break;
            case 3:
                message.Byte((byte)ClientMessage.Rejoin).Text(room).Bytes(new byte[16]);
                break;
            default:
                WriteEntry(message, ClientMessage.JoinRandomRoom, []).Text("").Byte(0).Byte(0).Byte((byte)random.Next(3)).Text(longFilter);
                WireValue.WriteTable(message, Table(500));
                message.Bool(false);
                break;
        }
    }

    /// <summary>Something that a member does to a room.</summary>
    /// <param name="kind">Below <see cref="Deeds"/>. Many of one kind keep a relay busier than a mixture.</param>
    public void WriteDeed(WireWriter message, int kind)
    {
        switch (kind)
        {
            case 0:
                Begin(message, ClientMessage.SetPlayerProperties).UInt((uint)actorNumber);
                WireValue.WriteTable(message, Table(HugeTableBytes));
                break;
            case 1:
                // A small change to a table that is near its limit.
                Begin(message, ClientMessage.SetPlayerProperties).UInt((uint)actorNumber);
                WireValue.WriteTable(message, new PropertyTable { [random.Next(4)] = random.Next() });
                break;
            case 2:
                Begin(message, ClientMessage.CreateObject).UInt((uint)(actorNumber * RelayObject.IdsPerActor + 1 + objects++ % 999));
                message.Bool(random.Next(4) == 0).Text(Text(200)).Vector(Vector3.One).Rotation(Quaternion.Identity);
                WireValue.WriteAll(message, [new byte[random.Next(4000)]]);
                break;
            case 3:
                Begin(message, ClientMessage.DestroyObject).UInt((uint)(actorNumber * RelayObject.IdsPerActor + random.Next(999)));
                break;
            case 4:
                Begin(message, ClientMessage.SetRoomProperties);
                WireValue.WriteTable(message, Table(500));
                break;
            case 5:
                Begin(message, ClientMessage.RemovePlayer).UInt((uint)random.Next(1, 20));
                break;
            case 6:
                Call(message, Nest(7));
                break;
            default:
                Call(message, random.Next(2) == 0 ? new byte[random.Next(8000)] : random.Next());
                break;
        }
    }

    public void WriteDatagram(WireWriter message)
    {
        if (random.Next(2) == 0)
            message.Byte((byte)ClientMessage.TimeRequest).UInt((uint)random.Next());
        else
            message.Byte((byte)ClientMessage.Stream).UInt((uint)(actorNumber * RelayObject.IdsPerActor + 1)).Byte(0).Double(100).Byte(StreamAssembler.Header(0, 1)).Raw(new byte[900]);
    }

    /// <summary>Calls on the honest players' soldiers and the own objects, of methods that nobody has, and kept as long as possible.</summary>
    void Call(WireWriter message, object? argument)
    {
        int actor = random.Next(3) == 0 ? actorNumber : random.Next(1, honest + 1);
        message.Byte((byte)ClientMessage.Call).UInt((uint)(actor * RelayObject.IdsPerActor + 1)).Byte((byte)random.Next(3)).Text(Text(random.Next(1, 60)));
        WireValue.WriteAll(message, [argument]);
    }

    WireWriter Begin(WireWriter message, ClientMessage kind) => message.Byte((byte)kind).UInt(++writes);

    static WireWriter WriteEntry(WireWriter message, ClientMessage kind, PropertyTable own)
    {
        message.Byte((byte)kind).Texts([]);
        WireValue.WriteTable(message, own);
        return message;
    }

    void WriteSetup(WireWriter message, int tableBytes)
    {
        message.Text("").Byte(0).Bool(true).Bool(true).Bool(false).Byte(0).UInt(120_000).Bool(true).Texts(["a0", "a1"]);
        WireValue.WriteTable(message, Table(tableBytes));
    }

    /// <summary>Either one large entry or as many as fit.</summary>
    PropertyTable Table(int bytes)
    {
        var table = new PropertyTable();
        if (random.Next(2) == 0)
        {
            table["a0"] = new byte[bytes];
            return table;
        }

        for (int i = Math.Min(bytes / 8, 4000); i > 0; i--)
            table[i] = i;
        return table;
    }

    /// <summary>Arrays in arrays, down to a last one that is long.</summary>
    static object?[] Nest(int depth) => depth == 0 ? new object?[4000] : [Nest(depth - 1)];

    string Text(int length) => string.Create(length, random, static (letters, random) =>
    {
        foreach (ref char letter in letters)
            letter = (char)random.Next('a', 'z' + 1);
    });
}
