/*
 * Lists the states of a connection; Connected is 0 and thus the default value.
 */
namespace Quorvane.RpcSupport;

public enum ConnectionState
{
    Connected = 0,
    ConnectionFailed = 1,
    Disconnected = 2,
}
