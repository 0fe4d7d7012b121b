using System.Reflection;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Quorvane.RpcSupport;

/// <summary>
/// Decides which C# types calls and events can carry, and how: plain values in a wrapper message of one field,
/// messages as they are, arrays of messages and of enumeration values element by element.
/// </summary>
public static class ValueConverterFactory
{
    static readonly Dictionary<Type, Type> Wrappers = new()
    {
        [typeof(int)] = typeof(Protobuf.Integer),
        [typeof(int[])] = typeof(Protobuf.IntegerArray),
        [typeof(float)] = typeof(Protobuf.Float),
        [typeof(float[])] = typeof(Protobuf.FloatArray),
        [typeof(long)] = typeof(Protobuf.Long),
        [typeof(long[])] = typeof(Protobuf.LongArray),
        [typeof(string)] = typeof(Protobuf.String),
        [typeof(string[])] = typeof(Protobuf.StringArray),
        [typeof(double)] = typeof(Protobuf.Double),
        [typeof(double[])] = typeof(Protobuf.DoubleArray),
        [typeof(bool)] = typeof(Protobuf.Boolean),
        [typeof(bool[])] = typeof(Protobuf.BooleanArray),
        [typeof(byte)] = typeof(Protobuf.Byte),
        [typeof(byte[])] = typeof(Protobuf.ByteArray),
    };

    /// <summary>Whether a declared parameter or result can travel. Nullable enumerations and nested arrays cannot.</summary>
    public static bool IsSupportedType(Type type)
    {
        Type element = type.IsArray ? type.GetElementType()! : type;
        if (element.IsEnum)
            return IsProtobufEnum(element);
        if (type == typeof(void) || typeof(IMessage).IsAssignableFrom(element))
            return true;
        return Wrappers.ContainsKey(type.IsArray ? type : WithoutNullable(type));
    }

    public static bool IsEnumType(Type type) => type.IsEnum || type is { IsArray: true } && type.GetElementType()!.IsEnum;

    /// <summary>The message that carries a declared type; the type itself when it needs no wrapper.</summary>
    public static Type ToWireType(Type type) => Wrappers.GetValueOrDefault(WithoutNullable(type), type);

    public static ParameterWriter CreateWriter(Type type) =>
        IsEnumType(type) ? new EnumParameterWriter(type) : new ParameterWriter(type);

    public static ResultReader CreateReader(Type type) =>
        IsEnumType(type) ? new EnumResultReader(type) : new ResultReader(type);

    /// <summary>A writer for each parameter that travels: all but the cancellation token.</summary>
    public static ParameterWriter[] CreateParameterWriters(MethodInfo method) =>
        [.. SentParameters(method).Select(parameter => CreateWriter(parameter.ParameterType))];

    public static ResultReader[] CreateParameterReaders(MethodInfo method) =>
        [.. SentParameters(method).Select(parameter => CreateReader(parameter.ParameterType))];

    /// <summary>Null for a method without result.</summary>
    public static ResultReader? CreateResultReader(MethodInfo method) =>
        ResultType(method) is var type && type == typeof(void) ? null : CreateReader(type);

    /// <summary>Null for a method without result.</summary>
    public static ParameterWriter? CreateReturnWriter(MethodInfo method) =>
        ResultType(method) is var type && type == typeof(void) ? null : CreateWriter(type);

    /// <summary>What a method gives once awaited.</summary>
    public static Type ResultType(MethodInfo method)
    {
        Type type = method.ReturnType;
        if (type == typeof(Task))
            return typeof(void);
        return type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Task<>) ? type.GetGenericArguments()[0] : type;
    }

    public static IEnumerable<ParameterInfo> SentParameters(MethodInfo method) =>
        method.GetParameters().Where(parameter => parameter.ParameterType != typeof(CancellationToken));

    public static IMessage Wrap(object value) => value switch
    {
        int number => new Protobuf.Integer { Value = number },
        int[] numbers => new Protobuf.IntegerArray { Value = { numbers } },
        float number => new Protobuf.Float { Value = number },
        float[] numbers => new Protobuf.FloatArray { Value = { numbers } },
        long number => new Protobuf.Long { Value = number },
        long[] numbers => new Protobuf.LongArray { Value = { numbers } },
        string text => new Protobuf.String { Value = text },
        string[] texts => new Protobuf.StringArray { Value = { texts } },
        double number => new Protobuf.Double { Value = number },
        double[] numbers => new Protobuf.DoubleArray { Value = { numbers } },
        bool flag => new Protobuf.Boolean { Value = flag },
        bool[] flags => new Protobuf.BooleanArray { Value = { flags } },
        byte single => new Protobuf.Byte { Value = ByteString.CopyFrom(single) },
        byte[] bytes => new Protobuf.ByteArray { Value = ByteString.CopyFrom(bytes) },
        _ => (IMessage)value,
    };

    public static object Unwrap(IMessage message) => message switch
    {
        Protobuf.Integer wrapper => wrapper.Value,
        Protobuf.IntegerArray wrapper => wrapper.Value.ToArray(),
        Protobuf.Float wrapper => wrapper.Value,
        Protobuf.FloatArray wrapper => wrapper.Value.ToArray(),
        Protobuf.Long wrapper => wrapper.Value,
        Protobuf.LongArray wrapper => wrapper.Value.ToArray(),
        Protobuf.String wrapper => wrapper.Value,
        Protobuf.StringArray wrapper => wrapper.Value.ToArray(),
        Protobuf.Double wrapper => wrapper.Value,
        Protobuf.DoubleArray wrapper => wrapper.Value.ToArray(),
        Protobuf.Boolean wrapper => wrapper.Value,
        Protobuf.BooleanArray wrapper => wrapper.Value.ToArray(),
        Protobuf.Byte { Value.IsEmpty: true } => throw new InvalidDataException("A single byte arrived without its byte."),
        Protobuf.Byte wrapper => wrapper.Value[0],
        Protobuf.ByteArray wrapper => wrapper.Value.ToByteArray(),
        _ => message,
    };

    static Type WithoutNullable(Type type) => Nullable.GetUnderlyingType(type) ?? type;

    /// <summary>Only enumerations of the .proto files are numbered the same at both ends.</summary>
    static bool IsProtobufEnum(Type type) => type.GetFields(BindingFlags.Public | BindingFlags.Static)
        .All(field => field.IsDefined(typeof(OriginalNameAttribute)));
}
