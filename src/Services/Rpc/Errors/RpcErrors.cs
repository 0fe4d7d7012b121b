namespace Quorvane.RpcSupport;

// One type for each code, so that callers can catch the one they handle. Our own server never answers with those that have no line here.

/// <summary>The request makes no sense: too long, too many, out of range.</summary>
public sealed class RpcError400() : RpcException(400);

/// <summary>Nobody is signed in over this connection, or the ticket has expired.</summary>
public sealed class RpcError401() : RpcException(401);

/// <summary>There is no such thing, or no such method.</summary>
public sealed class RpcError404() : RpcException(404);

/// <summary>The server has a fault of its own; its log tells more.</summary>
public sealed class RpcError500() : RpcException(500);

public sealed class RpcError1001() : RpcException(1001);

public sealed class RpcError2000() : RpcException(2000);

public sealed class RpcError2001() : RpcException(2001);

public sealed class RpcError2002() : RpcException(2002);

public sealed class RpcError2003() : RpcException(2003);

public sealed class RpcError2101() : RpcException(2101);

public sealed class RpcError2102() : RpcException(2102);

public sealed class RpcError2103() : RpcException(2103);

public sealed class RpcError2104() : RpcException(2104);

public sealed class RpcError2105() : RpcException(2105);

/// <summary>The token or ticket belongs to no account.</summary>
public sealed class RpcError2201() : RpcException(2201);

/// <summary>This way to sign in is not offered.</summary>
public sealed class RpcError2202() : RpcException(2202);

/// <summary>The name is taken.</summary>
public sealed class RpcError2203() : RpcException(2203);

public sealed class RpcError2204() : RpcException(2204);

public sealed class RpcError2205() : RpcException(2205);

public sealed class RpcError2211() : RpcException(2211);

/// <summary>The other player is no friend.</summary>
public sealed class RpcError3101() : RpcException(3101);

/// <summary>The other player takes nothing from this one.</summary>
public sealed class RpcError3102() : RpcException(3102);

public sealed class RpcError3201() : RpcException(3201);

public sealed class RpcError3202() : RpcException(3202);

public sealed class RpcError3301() : RpcException(3301);

public sealed class RpcError3302() : RpcException(3302);

public sealed class RpcError3303() : RpcException(3303);

public sealed class RpcError3304() : RpcException(3304);

/// <summary>There is not enough money.</summary>
public sealed class RpcError3401() : RpcException(3401);

/// <summary>The player doesn't own the item.</summary>
public sealed class RpcError3402() : RpcException(3402);

/// <summary>The item is not for sale.</summary>
public sealed class RpcError3403() : RpcException(3403);

/// <summary>The inventory is full.</summary>
public sealed class RpcError3404() : RpcException(3404);

/// <summary>The reward was given already, or hasn't been earned yet.</summary>
public sealed class RpcError3405() : RpcException(3405);

public sealed class RpcError4001() : RpcException(4001);

public sealed class RpcError4002() : RpcException(4002);

/// <summary>The lobby is gone.</summary>
public sealed class RpcError5001() : RpcException(5001);

/// <summary>The player is in no lobby.</summary>
public sealed class RpcError5002() : RpcException(5002);

/// <summary>Only the lobby's owner may do this.</summary>
public sealed class RpcError5003() : RpcException(5003);

public sealed class RpcError5004() : RpcException(5004);

/// <summary>The lobby is full.</summary>
public sealed class RpcError5005() : RpcException(5005);

/// <summary>The lobby takes nobody in.</summary>
public sealed class RpcError5006() : RpcException(5006);

public sealed class RpcError5007() : RpcException(5007);

public sealed class RpcError5008() : RpcException(5008);

public sealed class RpcError5009() : RpcException(5009);

/// <summary>The player is in no clan.</summary>
public sealed class RpcError6001() : RpcException(6001);

/// <summary>The player's role in the clan doesn't allow this.</summary>
public sealed class RpcError6007() : RpcException(6007);

public sealed class RpcError7001() : RpcException(7001);

public sealed class RpcError8001() : RpcException(8001);

public sealed class RpcError8002() : RpcException(8002);

public sealed class RpcError8003() : RpcException(8003);

public sealed class RpcError8004() : RpcException(8004);

public sealed class RpcError9998() : RpcException(9998);

public sealed class RpcError9999() : RpcException(9999);
