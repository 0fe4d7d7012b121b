using Google.Protobuf;

namespace Quorvane.RpcSupport;

/// <summary>Turns values of one declared type into what travels. Made once for each parameter, used by any thread.</summary>
public class ParameterWriter(Type declaredType)
{
    readonly bool goesByElement = ValueConverterFactory.ToWireType(declaredType).IsArray;

    public Protobuf.BinaryValue WriteValue(object? value)
    {
        if (value is null)
            return new Protobuf.BinaryValue { IsNull = true };
        return goesByElement ? WriteElements((Array)value) : new Protobuf.BinaryValue { Value = ToBytes(value) };
    }

    Protobuf.BinaryValue WriteElements(Array elements)
    {
        var written = new Protobuf.BinaryValue();
        foreach (object? element in elements)
            written.Items.Add(ToBytes(element ?? throw new ArgumentNullException(nameof(elements), $"An array of {declaredType.Name} holds a null.")));
        return written;
    }

    protected virtual ByteString ToBytes(object value) => ValueConverterFactory.Wrap(value).ToByteString();
}
