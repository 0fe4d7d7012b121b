using System.Security.Cryptography;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Websocket;

/// <summary>
/// What the game logs in with at one server. It makes up a name and a long secret, for which every server has an account. Nobody could type
/// those again, so they stay, whatever name the player types next and whoever signs out.
/// </summary>
/// <param name="server">Where it is.</param>
/// <param name="window">Two windows of the game can't be the same player, so each has its own. The first is 1.</param>
/// <param name="keptFor">So that no server gets what belongs to another. Null when its address tells it from all others.</param>
public sealed class ServicesLogIn(string server, int window, string? keptFor = null)
{
    const int SecretBytes = 32;

    readonly string madeUp = $"log-in {keptFor ?? server} {window}";
    readonly string typed = $"typed log-in {keptFor ?? server} {window}";
    readonly string madeUpPlayer = $"player {keptFor ?? server} {window}";
    readonly string signedOut = $"signed out {keptFor ?? server} {window}";

    public string Server => server;

    /// <summary>What the player typed last; null while they play with what the game has made up.</summary>
    public string? TypedName => FindToken(typed);

    /// <summary>How others know the player of the made-up log-in. Empty before they were ever let in, and when there is no way back to them.</summary>
    public string MadeUpPlayer => Device.Credentials.IsLost(madeUp) ? "" : Device.Preferences[madeUpPlayer] ?? "";

    /// <summary>There is a password, and it can't be opened: its key is gone, or the data came here from another machine.</summary>
    public bool IsLost => Device.Credentials.IsLost(TypedName == null ? madeUp : typed);

    /// <summary>Nobody but the game could prove who the made-up player is, and its secret can't be opened.</summary>
    public bool HasLostMadeUp => Device.Credentials.IsLost(madeUp) && FindToken(madeUp) != null;

    /// <summary>Nobody has signed out or was refused: with <see cref="Renew"/>, the made-up player is in again.</summary>
    public bool NeedsOnlyRenewal => HasLostMadeUp && TypedName == null && Device.Preferences[signedOut] == null;

    /// <summary>Outlives the game: see <see cref="FoxieVorn.IsSignedOut"/>.</summary>
    public bool IsSignedOut
    {
        get => IsLost || Device.Preferences[signedOut] != null;
        set
        {
            Device.Preferences[signedOut] = value ? "yes" : null;
            Device.Preferences.Commit();
        }
    }

    static Device Device => World.Current.Device;

    /// <summary>What the player typed, else what the game has made up or makes up now.</summary>
    public (string Token, string Password) Read() => Find(typed) ?? Find(madeUp) ?? TakeOver() ?? MakeUp();

    /// <param name="token">The player's name; capitals and blanks around it don't count.</param>
    public void Keep(string token, string password) => Keep(typed, token.Trim().ToLowerInvariant(), password.Trim());

    /// <summary>Back to what the game has made up.</summary>
    public void ForgetTyped() => Keep(typed, null, null);

    /// <summary>The player was let in under a name, which the sign-in offers them next time.</summary>
    public void NotePlayer(string name)
    {
        if (TypedName != null)
            return;
        Device.Preferences[madeUpPlayer] = name;
        Device.Preferences.CommitBeside().Forget();
    }

    /// <summary>Makes up another secret for the lost one.</summary>
    /// <param name="tellServer">Is given the name and the new secret, and says whether the server takes it.</param>
    public async Task<bool> Renew(Func<string, string, Task<bool>> tellServer)
    {
        if (!HasLostMadeUp)
            return false;
        (string name, string secret) = (FindToken(madeUp)!, NewSecret());
        if (!await tellServer(name, secret))
            return false;
        Keep(madeUp, name, secret);
        return true;
    }

    static (string Token, string Password)? Find(string key)
    {
        if (FindToken(key) is not { } token || Device.Credentials[key] is not { } password)
            return null;
        Keep(key, token, password);   // the disk may have been full when it came, and earlier versions wrote no second token
        return (token, password);
    }

    /// <summary>The one beside the password belongs to it: of two files, a full disk or a power cut may have left one old.</summary>
    static string? FindToken(string key) => Device.Credentials[SecondOf(key)] ?? Device.Preferences[key];

    /// <summary>Earlier versions kept every log-in for an address: at another port, the server of this machine was another one.</summary>
    (string Token, string Password)? TakeOver()
    {
        foreach (var (old, key) in keptFor == null ? [] : new[] { ($"typed log-in {server} {window}", typed), ($"log-in {server} {window}", madeUp) })
        {
            if (Find(old) is not { } found)
                continue;
            Keep(key, found.Token, found.Password);
            return found;
        }

        return null;
    }

    (string Token, string Password) MakeUp()
    {
        string token = $"player-{NewSecret()[..12]}", password = NewSecret();
        Keep(madeUp, token, password);
        return (token, password);
    }

    /// <summary>Whoever throws their settings away, or finds them damaged, would lose the account with them: so the token lies beside the password, too.</summary>
    static void Keep(string key, string? token, string? password)
    {
        Device.Preferences[key] = Device.Credentials[SecondOf(key)] = token;
        Device.Credentials[key] = password;
        Device.Preferences.Commit();
        Device.Credentials.Commit();
    }

    static string SecondOf(string key) => $"{key} token";

    /// <summary>A world without real time repeats its run exactly, secrets included.</summary>
    static string NewSecret() => World.Current.Options.RealTime == null
        ? $"{World.Current.Random.NewId():N}{World.Current.Random.NewId():N}"
        : Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(SecretBytes));
}
