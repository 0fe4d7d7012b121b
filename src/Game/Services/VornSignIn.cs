using Quorvane.Engine;
using Quorvane.Vorn;

namespace Quorvane.Zandrove;

/// <summary>
/// Signs in to the services SDK when something first needs it, such as a private message out of a match:
/// <code>
/// VornClient client = await VornSignIn.EnsureOnline();
/// await client.ChatService.SendFriendMsg(friend.Id, text);
/// </code>
/// </summary>
public static class VornSignIn
{
    static readonly Slot<Credentials> Known = new();

    /// <summary>What the player proves who they are with. Set at the login; null when nobody is logged in.</summary>
    public static Credentials? Credentials
    {
        get => Known.Value;
        set => Known.Value = value;
    }

    /// <summary>Starts the SDK and signs in, unless both has happened. Any number of callers may wait for the same sign-in.</summary>
    /// <exception cref="VornException">Nobody is logged in.</exception>
    /// <exception cref="RpcSupport.RpcConnectionException">The services can't be reached.</exception>
    /// <exception cref="RpcSupport.RpcException">The services refused the player.</exception>
    public static async Task<VornClient> EnsureOnline()
    {
        Credentials credentials = Credentials ?? throw new VornException("Nobody is logged in, so there is nobody to sign in to the services.");
        if (!VornClient.IsInitialized)
            VornEngineApi.Init();
        VornClient client = VornClient.Instance;
        await client.SignIn(credentials);
        return client;
    }
}
