using System.Numerics;
using System.Reflection;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>
/// Whatever a client can send, at random: every call that any object takes, with arguments that fit and mean nothing, others' objects and
/// tables, and floods of one thing. Calls that come later are tried without a word here.
/// </summary>
sealed class WildDeeds(WorldRandom random)
{
    /// <summary>Nearly what the relay lets pass for long.</summary>
    const int CallsOfFlood = 300;

    [SharedByWorlds("Never written to.")]
    static readonly int[] Numbers = [0, 1, -1, 2, 3, 100, 1001, int.MaxValue, int.MinValue];

    /// <summary>Finite ones: the relay takes no others.</summary>
    [SharedByWorlds("Never written to.")]
    static readonly float[] Fractions = [0, 1, -1, 0.5f, 1e-30f, 1e30f, float.MinValue];

    [SharedByWorlds("Never written to.")]
    static readonly string[] Texts = ["", "\0", "../..", "<b>%s;|", "square", new('w', 200)];

    [SharedByWorlds("Never written to.")]
    static readonly string[] Keys = ["team", "kills", "state", "level", "nextRoom", PlayerPropertiesExtensions.HealthKey, PlayerPropertiesExtensions.BusyUntilKey];

    static RelayClient Client => RelayNetwork.Client;

    public void Do()
    {
        IReadOnlyList<RelayObject> objects = Client.AllObjects;
        if (objects.Count == 0)
            return;
        RelayObject target = objects[random.Range(0, objects.Count)];
        RelayPlayer other = Client.Room!.Players[random.Range(0, Client.Room.Players.Count)];
        switch (random.Range(0, 12))
        {
            case 0:
                Client.Destroy(target);
                break;
            case 1:
                Client.RemovePlayer(other);
                break;
            case 2:
                Client.RemoveKeptCalls(target);
                break;
            case 3:
                other.SetCustomProperties(RandomTable());
                break;
            case 4:
                Client.Room.SetCustomProperties(RandomTable());
                break;
            case 5:
                Client.Instantiate(random.Chance(0.5f) ? target.Template : RandomText(), RandomVector(), Quaternion.Identity, [RandomText()]);
                break;
            case 6 when random.Chance(0.02f):
                Call(target, CallsOfFlood);
                break;
            case 7:
                Shoot(target);
                break;
            default:
                Call(target, 1);
                break;
        }
    }

    void Call(RelayObject target, int times)
    {
        if (target.Instance is not SceneObject item)
            return;
        MethodInfo[] methods = [.. item.Components.ToArray().SelectMany(static component => RelayCalls.Of(component.GetType()))];
        if (methods.Length == 0)
            return;
        MethodInfo method = methods[random.Range(0, methods.Length)];
        object?[] arguments = [.. method.GetParameters().Where(static parameter => parameter.ParameterType != typeof(MessageInfo)).Select(parameter => RandomOf(parameter.ParameterType))];
        var keeping = (CallKeeping)random.Range(0, 3);
        for (int i = 0; i < times; i++)
            Client.Call(target, method.Name, keeping, arguments);
    }

    /// <summary>A hit that can be read, on a body or on whatever else there is.</summary>
    void Shoot(RelayObject target)
    {
        var part = new HitboxHit(default, RandomVector(), RandomFraction(), random.Range(0, 300), RandomFraction(), (BoneId)random.Range(0, 30), random.Chance(0.5f));
        var hit = new HitData { WeaponId = (WeaponId)random.Range(0, 20), SkinId = RandomNumber(), Origin = RandomVector(), Direction = RandomVector(), Hits = [part] };
        Client.Call(target, "HitViaServer", CallKeeping.WithObject, NetRecord.ToBytes(hit));
    }

    object? RandomOf(Type type)
    {
        if (type.IsArray && type != typeof(byte[]))
        {
            var list = Array.CreateInstance(type.GetElementType()!, random.Range(0, 30));
            for (int i = 0; i < list.Length; i++)
                list.SetValue(RandomOf(type.GetElementType()!), i);
            return list;
        }

        return type == typeof(int) ? RandomNumber()
            : type == typeof(byte) ? (byte)random.Range(0, 256)
            : type == typeof(bool) ? random.Chance(0.5f)
            : type == typeof(float) ? RandomFraction()
            : type == typeof(double) ? (double)RandomFraction()
            : type == typeof(string) ? RandomText()
            : type == typeof(Vector3) ? RandomVector()
            : type == typeof(byte[]) ? RandomBytes()
            : type == typeof(RelayPlayer) && Client.Room is { } room ? room.Players[random.Range(0, room.Players.Count)]
            : null;
    }

    int RandomNumber() => random.Chance(0.5f) ? Numbers[random.Range(0, Numbers.Length)] : random.Range(0, 12) * RelayObject.IdsPerActor + 1;

    float RandomFraction() => random.Chance(0.5f) ? Fractions[random.Range(0, Fractions.Length)] : random.Range(-50f, 50f);

    string RandomText() => Texts[random.Range(0, Texts.Length)];

    Vector3 RandomVector() => new(RandomFraction(), RandomFraction(), RandomFraction());

    byte[] RandomBytes()
    {
        byte[] bytes = new byte[random.Range(0, 100)];
        for (int i = 0; i < bytes.Length; i++)
            bytes[i] = (byte)random.Range(0, random.Chance(0.5f) ? 3 : 256);
        return bytes;
    }

    PropertyTable RandomTable() => new()
    {
        [Keys[random.Range(0, Keys.Length)]] = random.Chance(0.5f) ? RandomNumber() : RandomText(),
        [random.Range(0, 5)] = RandomBytes(),
    };
}
