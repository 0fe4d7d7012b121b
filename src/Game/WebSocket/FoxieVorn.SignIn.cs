using System.Net.WebSockets;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Websocket;

/// <summary>Who plays: signing in with a name, going on as before, signing out.</summary>
public sealed partial class FoxieVorn
{
    /// <summary>For the server's answer to the goodbye. Then the line ends without it.</summary>
    static readonly TimeSpan TimeToSayGoodbye = TimeSpan.FromSeconds(1);

    /// <summary>The next log-in may make an account. It stays until one has succeeded: a line may break before the answer.</summary>
    bool makesAccount;

    /// <summary>After each log-in, also after a lost line: profile and catalogue are new. Whoever loaded something by request loads it again.</summary>
    public VornCallback LoggedIn { get; } = new(World.Current.Log);

    /// <summary>
    /// The player has signed out, or was refused: the sign-in is next, and nothing connects by itself. So it is at the next start, too, until
    /// somebody is let in.
    /// </summary>
    public bool IsSignedOut => logIn.IsSignedOut;

    /// <summary>That is so because the stored password can't be read any more, though nobody has signed out.</summary>
    public bool HasLostPassword => logIn.IsLost;

    /// <inheritdoc cref="ServicesLogIn.HasLostMadeUp"/>
    public bool HasLostMadeUp => logIn.HasLostMadeUp;

    /// <inheritdoc cref="ServicesLogIn.NeedsOnlyRenewal"/>
    public bool NeedsOnlyRenewal => logIn.NeedsOnlyRenewal;

    /// <summary>What the player typed last, for another try. Null while they play as the one whom the game has made up.</summary>
    public string? TypedName => logIn.TypedName;

    /// <summary>Whom <see cref="ContinueAsBefore"/> leads to. Empty when nobody has played here like that yet.</summary>
    public string EarlierPlayer => logIn.MadeUpPlayer;

    /// <inheritdoc cref="ServicesLogIn.Renew"/>
    public Task<bool> Renew(Func<string, string, Task<bool>> tellServer) => logIn.Renew(tellServer);

    /// <summary>Logs in with what the player typed. A refusal comes as a dialog, and success as <see cref="LoggedIn"/>.</summary>
    /// <param name="makesAccount">For a name that the server doesn't know. Otherwise a typing mistake would begin anew, and all would seem lost.</param>
    public async Task SignIn(string name, string password, bool makesAccount = false)
    {
        await Leave();
        logIn.Keep(name, password);
        this.makesAccount = makesAccount;
        Connect();
    }

    /// <summary>Logs in to the account that the game has made up on this server, or makes it up now.</summary>
    public async Task ContinueAsBefore()
    {
        await Leave();
        logIn.ForgetTyped();
        makesAccount = false;
        Connect();
    }

    /// <summary>Forgets a typed password, but never one that the game has made up. The sign-in is next.</summary>
    public async Task SignOut()
    {
        await Leave();
        logIn.ForgetTyped();
        logIn.IsSignedOut = true;
    }

    /// <summary>Whatever stayed would belong to the next player.</summary>
    async Task Leave()
    {
        await EndLine();
        foreach (var response in responses.Values.ToArray())
            response.TrySetResult(null);
        sendQueue.Clear();
        room = null;
        IsServerClosed = false;   // what comes next may fail for another reason
        Profile.Clear();
        ServerConfig.Clear();
        ZurInventory.Definitions.Clear();
        VornSignIn.Credentials = null;
        if (VornClient.IsInitialized)
            await VornClient.Instance.Logout();
        if (!RelayNetwork.IsInstalled)
            return;
        RelayNetwork.Client.Ticket = "";
        RelayNetwork.Client.Disconnect();
    }

    /// <summary>
    /// Ends the line, and the search for one, until somebody calls <see cref="Connect"/> or signs in. What is on its way under the old name
    /// can't be read with the new one's key: so this comes before anything else.
    /// </summary>
    internal async Task EndLine()
    {
        if (running is not { IsCompleted: false } keeping)
            return;
        await keepsLine!.CancelAsync();
        if (line is { } open)
        {
            try
            {
                await open.Close();
                await keeping.WaitAsync(TimeToSayGoodbye, World.Clock);
            }
            catch (Exception error) when (IsEndOfLine(error) || error is TimeoutException)
            {
                open.Dispose();   // which ends it, whatever the other side does
            }
        }

        await keeping;
    }

    static bool IsEndOfLine(Exception error) => error is IOException or WebSocketException or InvalidOperationException;
}
