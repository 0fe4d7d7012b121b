using System.Security.Cryptography;
using Quorvane.Engine;

namespace Quorvane.Zandrove.Websocket;

/// <summary>
/// What the game logs in with at one server. As long as the player has entered nothing, the game makes up a name and a long secret: a server
/// on this machine gives them an account.
/// </summary>
/// <param name="server">So that no server gets what belongs to another.</param>
/// <param name="window">Two windows of the game can't be the same player, so each has its own. The first is 1.</param>
public sealed class ServicesLogIn(string server, int window)
{
    const int SecretBytes = 32;

    readonly string key = $"log-in {server} {window}";

    public string Server => server;

    /// <summary>Reads both, or makes them and keeps them.</summary>
    public (string Token, string Password) Read()
    {
        Device device = World.Current.Device;
        if (device.Preferences[key] is { } token && device.Credentials[key] is { } password)
            return (token, password);

        string secret = NewSecret();
        token = $"player-{secret[..12]}";
        password = NewSecret();
        Keep(token, password);
        return (token, password);
    }

    /// <param name="token">The player's name; capitals and blanks around it don't count.</param>
    public void Keep(string token, string password)
    {
        Device device = World.Current.Device;
        device.Preferences[key] = token.Trim().ToLowerInvariant();
        device.Credentials[key] = password.Trim();
        device.Preferences.Commit();
        device.Credentials.Commit();
    }

    /// <summary>A world without real time repeats its run exactly, secrets included.</summary>
    static string NewSecret() => World.Current.Options.RealTime == null
        ? $"{World.Current.Random.NewId():N}{World.Current.Random.NewId():N}"
        : Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(SecretBytes));
}
