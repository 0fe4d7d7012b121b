using System.Globalization;
using Google.Protobuf;

namespace Quorvane.RpcSupport;

/// <summary>Enumeration values travel as their numbers.</summary>
public sealed class EnumParameterWriter(Type declaredType) : ParameterWriter(declaredType)
{
    protected override ByteString ToBytes(object value) =>
        new Protobuf.Enum { Value = Convert.ToInt32(value, CultureInfo.InvariantCulture) }.ToByteString();
}
