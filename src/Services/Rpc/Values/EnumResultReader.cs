using Google.Protobuf;

namespace Quorvane.RpcSupport;

/// <summary>Accepts every number, also one that the enumeration doesn't declare: a newer peer may know more values.</summary>
public sealed class EnumResultReader(Type declaredType)
    : ResultReader(declaredType, declaredType.IsArray ? typeof(Protobuf.Enum[]) : typeof(Protobuf.Enum))
{
    readonly Type enumType = declaredType.IsArray ? declaredType.GetElementType()! : declaredType;

    protected override object ReadSingle(ByteString bytes) =>
        Enum.ToObject(enumType, ((Protobuf.Enum)base.ReadSingle(bytes)).Value);
}
