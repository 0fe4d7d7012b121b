using System.Reflection;
using Google.Protobuf;

namespace Quorvane.RpcSupport;

/// <summary>
/// Turns what travelled back into a value of one declared type. Whatever doesn't fit the type throws:
/// <see cref="InvalidProtocolBufferException"/> or <see cref="InvalidDataException"/>.
/// </summary>
public class ResultReader
{
    readonly Type elementType;
    readonly Type declaredType;
    readonly bool comesByElement;
    readonly MessageParser parser;

    public ResultReader(Type declaredType)
        : this(declaredType, ValueConverterFactory.ToWireType(declaredType))
    {
    }

    protected ResultReader(Type declaredType, Type wireType)
    {
        this.declaredType = declaredType;
        comesByElement = wireType.IsArray;
        elementType = comesByElement ? declaredType.GetElementType()! : declaredType;
        parser = FindParser(comesByElement ? wireType.GetElementType()! : wireType);
    }

    /// <summary>Null only where the declared type can hold it.</summary>
    public object? ReadValue(Protobuf.BinaryValue? value)
    {
        if (value is null)
            throw new InvalidDataException($"No value came where a {declaredType.Name} belongs.");
        if (value.IsNull)
        {
            bool canBeNull = !declaredType.IsValueType || Nullable.GetUnderlyingType(declaredType) is not null;
            return canBeNull ? null : throw new InvalidDataException($"A null came where a {declaredType.Name} belongs.");
        }

        return comesByElement ? ReadElements(value) : ReadSingle(value.Value);
    }

    Array ReadElements(Protobuf.BinaryValue value)
    {
        var elements = Array.CreateInstance(elementType, value.Items.Count);
        for (int i = 0; i < elements.Length; i++)
            elements.SetValue(ReadSingle(value.Items[i]), i);
        return elements;
    }

    protected virtual object ReadSingle(ByteString bytes) => ValueConverterFactory.Unwrap(parser.ParseFrom(bytes));

    static MessageParser FindParser(Type type)
    {
        PropertyInfo? property = type.GetProperty("Parser", BindingFlags.Public | BindingFlags.Static);
        return property?.GetValue(null) is MessageParser parser
            ? parser.WithDiscardUnknownFields(true)
            : throw new ArgumentException($"{type} can't be read from a message: it is neither a message nor a plain value.", nameof(type));
    }
}
