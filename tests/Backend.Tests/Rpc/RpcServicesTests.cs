/*
 * Puts RpcServices behind a real door and calls it through the client's own proxies. Methods finds
 * the remote methods by reflection, so a method added to a proxy is tested without a change here.
 * One test asks whether the server knows each of them; the other calls them with random values
 * from Make and accepts a refusal but no internal error. Connect supplies connections that have
 * already signed in.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Google.Protobuf;
using Google.Protobuf.Collections;
using Quorvane.Backend.Rpc;
using Quorvane.Backend.Tests.Support;
using Quorvane.RpcSupport;
using Quorvane.Vorn;
using Xunit;

namespace Quorvane.Backend.Tests.Rpc;

/// <summary>The whole services behind their door, asked for everything that a client can ask for.</summary>
public sealed class RpcServicesTests : IAsyncLifetime
{
    readonly TestServices services = new();
    readonly List<RpcConnection> connections = [];
    RpcDoor door = null!;

    public ValueTask InitializeAsync()
    {
        // The limit on requests is far above what the tests send, so a call is not held back for
        // coming too fast.
        door = new RpcDoor(new RpcDoorSettings { Port = 0, RequestsPerSecond = 1_000_000, RequestBurst = 1_000_000 }, services.Log);
        // The constructor ties the rules to the door, so the object itself is not needed
        // afterwards. It has to run before the start.
        _ = new RpcServices(services.Rules, door);
        door.Start();
        return ValueTask.CompletedTask;
    }

    public async ValueTask DisposeAsync()
    {
        // Clients go first, then the door, and last the services that its handlers use.
        foreach (RpcConnection connection in connections)
            await connection.Disconnect();
        await door.DisposeAsync();
        services.Dispose();
    }

    [Fact]
    public async Task Every_method_of_the_clients_is_answered()
    {
        RpcConnection connection = await Connect("anna");
        var missing = new List<string>();
        foreach (var (service, method) in Methods().Select(method => (method.Service, method.Name)))
        {
            // No method takes so many values: a known one says that they don't fit, an unknown one that it is unknown.
            var request = new RpcSupport.Protobuf.RpcRequest { Id = "1", Service = service, Method = method };
            request.Params.AddRange(Enumerable.Repeat(new RpcSupport.Protobuf.BinaryValue(), 20));
            // Call hands back the answer with its error instead of throwing it. Any code but 404
            // means that the method was found.
            if ((await connection.Call(request)).Exception.Code == 404)
                missing.Add($"{service}.{method}");
        }

        Assert.Empty(missing);
    }

    [Fact]
    public async Task Odd_values_in_sound_messages_are_refused_and_nothing_breaks()
    {
        const int seed = 3;
        var random = new Random(seed);
        RpcConnection[] players = [await Connect("anna"), await Connect("boris"), await Connect("clara")];
        // These three change who is signed in, which would spoil the connections that the calls
        // share.
        RemoteMethod[] methods = [.. Methods().Where(method => method.Name is not "logout" and not "handshake" and not "auth")];
        // Real ids and names stand among odd texts, so that some calls get past the first checks
        // and reach deeper code.
        string[] texts = ["10000001", "10000002", "10000003", "", "nobody", "coins", "open_401", "gold_to_coins", "local", "level", "\0", "🎯;%#", "%", new string('x', 5000)];
        // Used as a set of names. Up to 20 calls finish at the same time, so it has to be a
        // concurrent one.
        var carriedOut = new ConcurrentDictionary<string, bool>();
        // 150 rounds of 20 calls at once, 3000 in all. Each call draws its values before its first
        // await and WhenAll starts them one by one, so Random is used by one thread at a time.
        for (int round = 0; round < 150; round++)
            await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => Call(methods[random.Next(methods.Length)], players[random.Next(players.Length)])));

        Assert.All(players, player => Assert.True(player.IsConnected));
        // Without this the test would also pass if everything were refused.
        Assert.True(carriedOut.Count > methods.Length / 2, $"only {string.Join(", ", carriedOut.Keys)} were carried out at all");
        // Random names of statistics may leave a line in the log; any other line is a failure.
        Assert.All(services.Log.Lines, line => Assert.Contains("clients don't count", line));

        async Task Call(RemoteMethod method, RpcConnection player)
        {
            object proxy = Activator.CreateInstance(method.Proxy, player)!;
            // The last parameter of a proxy's method is the cancellation token, so it gets no
            // random value.
            object?[] values = [.. method.Info.GetParameters()[..^1].Select(parameter => Make(parameter.ParameterType)), CancellationToken.None];
            try
            {
                await (Task)method.Info.Invoke(proxy, values)!;
                carriedOut[method.Name] = true;
            }
            catch (RpcException refusal)
            {
                // Refusals are expected here. Code 500 stands for an exception that no rule
                // foresaw, and the message gives the seed and the values to repeat it.
                Assert.True(refusal.Code != 500, $"Seed {seed}: {method.Service}.{method.Name}({string.Join(", ", values[..^1])}) failed: {string.Join("\n", services.Log.Lines)}");
            }
        }

        // Makes a random value of a type: simple types directly, arrays and messages by calling
        // itself for their parts. A message type that contains itself would make this run without
        // end.
        object Make(Type type)
        {
            // Optional values are filled in like the others, so null is not among the values
            // tried.
            type = Nullable.GetUnderlyingType(type) ?? type;
            if (type == typeof(string))
                return texts[random.Next(texts.Length)];
            if (type == typeof(bool))
                return random.Next(2) == 0;
            // Half of the draws are the two extremes and two ids of items, the other half small
            // numbers from -1 to 11.
            if (type == typeof(int))
                return random.Next(8) switch { 0 => int.MinValue, 1 => int.MaxValue, 2 => 101, 3 => 401, _ => random.Next(-1, 12) };
            if (type == typeof(long))
                return random.NextInt64(long.MinValue, long.MaxValue);
            if (type == typeof(float))
                return random.Next(3) switch { 0 => float.NaN, 1 => float.PositiveInfinity, _ => random.NextSingle() };
            if (type == typeof(byte))
                return (byte)random.Next(256);
            if (type == typeof(ByteString))
                return ByteString.CopyFrom((byte[])Make(typeof(byte[])));
            // Goes from -1 to 9, so numbers that the enum doesn't define turn up too.
            if (type.IsEnum)
                return Enum.ToObject(type, random.Next(-1, 10));
            if (type.IsArray)
            {
                var array = Array.CreateInstance(type.GetElementType()!, random.Next(5));
                for (int i = 0; i < array.Length; i++)
                    array.SetValue(Make(type.GetElementType()!), i);
                return array;
            }

            object message = Activator.CreateInstance(type)!;
            // Indexers are left out because they can't be read without an argument.
            foreach (PropertyInfo property in type.GetProperties().Where(property => property.GetIndexParameters().Length == 0))
            {
                if (property.SetMethod is { IsStatic: false })
                    property.SetValue(message, Make(property.PropertyType));
                else if (property.GetValue(message) is IList list)
                    list.Add(Make(property.PropertyType.GetGenericArguments()[0]));
                else if (property.GetValue(message) is IDictionary table && property.PropertyType.GetGenericTypeDefinition() == typeof(MapField<,>))
                    table[Make(property.PropertyType.GetGenericArguments()[0])] = Make(property.PropertyType.GetGenericArguments()[1]);
            }

            return message;
        }
    }

    /// <summary>
    /// Signs in as the client does: the token buys a ticket, and the ticket opens this connection.
    /// It is noted before connecting, so that it is closed even if a later step fails.
    /// </summary>
    async Task<RpcConnection> Connect(string token)
    {
        var connection = new RpcConnection(services.Log);
        connections.Add(connection);
        await connection.Connect("127.0.0.1", door.Port);
        string ticket = (await new TestAuthRemoteService(connection).Auth("game", "1", default, token))!;
        await new HandshakeRemoteService(connection).Handshake(ticket);
        return connection;
    }

    /// <summary>
    /// Takes the public methods that carry a RemoteMethodAttribute, from types that carry a
    /// RemoteServiceAttribute and can be created.
    /// </summary>
    static IEnumerable<RemoteMethod> Methods() =>
        from proxy in typeof(VornClient).Assembly.GetTypes()
        let service = proxy.GetCustomAttribute<RemoteServiceAttribute>()
        where service is not null && !proxy.IsAbstract
        from method in proxy.GetMethods()
        let name = method.GetCustomAttribute<RemoteMethodAttribute>()
        where name is not null
        select new RemoteMethod(service.Name, name.Name, proxy, method);

    /// <summary>
    /// Service and Name are the names sent to the server; Proxy and Info are what is needed to make
    /// the call from here.
    /// </summary>
    sealed record RemoteMethod(string Service, string Name, Type Proxy, MethodInfo Info);
}
