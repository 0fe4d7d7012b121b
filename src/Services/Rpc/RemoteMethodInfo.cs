namespace Quorvane.RpcSupport;

/// <summary>What a proxy knows of one remote method: its names on the wire and the converters of its values.</summary>
/// <param name="Reader">Null for a method without result.</param>
sealed record RemoteMethodInfo(string ServiceName, string MethodName, ParameterWriter[] Writers, ResultReader? Reader);
