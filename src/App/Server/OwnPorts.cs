using System.Globalization;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Quorvane.Backend;

namespace Quorvane.Zandrove.App.Server;

/// <summary>
/// Where the server of a player's own windows listens. Two who use one machine have a server each, with what is theirs: whoever came second
/// met the other one's, and found an empty account.
/// </summary>
static class OwnPorts
{
    const string FileName = "ports.txt";
    const int MostUsers = 100;
    const int MostTries = 50;

    /// <summary>
    /// From the port of somebody's services to the one that says that they are taken, while their server is still starting: two users who start
    /// in the same seconds see each other's.
    /// </summary>
    const int ToClaim = 400;

    /// <summary>A window that has just chosen its ports may not have its server yet.</summary>
    static readonly TimeSpan TimeToStart = TimeSpan.FromSeconds(10);

    static readonly TimeSpan TimeBetweenTries = TimeSpan.FromMilliseconds(20);

    /// <summary>Those of the player's other windows, else the usual ones or the next that are free.</summary>
    /// <param name="claim">Keeps other users from them. To be disposed of when the server has started, or can't.</param>
    public static LocalServerOptions Choose(LocalServerOptions usual, out IDisposable? claim)
    {
        claim = null;
        using FileStream? note = Open(usual.DataFolder);
        if (note == null)
            return usual;
        bool isNew = DateTime.UtcNow - File.GetLastWriteTimeUtc(note.Name) < TimeToStart;
        if (Read(note) is var (relay, services) && (isNew || Store.IsInUse(usual.DataFolder)))
            return usual with { RelayPort = relay, ServicesPort = services };

        LocalServerOptions chosen = FindFree(usual, out claim);
        Write(note, chosen);
        return chosen;
    }

    /// <summary>For windows that open later: the player has named the ports of this one.</summary>
    public static void Note(LocalServerOptions chosen)
    {
        using FileStream? note = Open(chosen.DataFolder);
        if (note != null)
            Write(note, chosen);
    }

    /// <summary>Keeps other users from these ports while a server starts there.</summary>
    /// <returns>Null when somebody else keeps them. To be disposed of when the server has started, or can't.</returns>
    public static IDisposable? Claim(LocalServerOptions ports)
    {
        var claim = new TcpListener(IPAddress.Loopback, ports.ServicesPort + ToClaim);
        try
        {
            claim.Start();
            return claim;
        }
        catch (SocketException)
        {
            claim.Dispose();
            return null;
        }
    }

    static LocalServerOptions FindFree(LocalServerOptions usual, out IDisposable? claim)
    {
        claim = null;
        try
        {
            for (int step = 0; step < MostUsers; step++)
            {
                LocalServerOptions next = usual with { RelayPort = usual.RelayPort + step, ServicesPort = usual.ServicesPort + step };
                claim = Claim(next);

                // Asked for after the claim: whoever gave theirs up a moment ago has a server now.
                if (claim != null && IsFree(next))
                    return next;
                claim?.Dispose();
            }

            claim = null;
        }
        catch (NetworkInformationException)
        {
            // A system that locks programs in may not tell.
        }

        return usual;
    }

    static bool IsFree(LocalServerOptions ports)
    {
        var system = IPGlobalProperties.GetIPGlobalProperties();
        return !Array.Exists(system.GetActiveUdpListeners(), end => end.Port == ports.RelayPort)
            && !Array.Exists(system.GetActiveTcpListeners(), end => end.Port == ports.ServicesPort);
    }

    /// <summary>Of two windows that open at once, one chooses and the other reads.</summary>
    /// <returns>Null when it can't be written to: then the server says what is wrong with the folder.</returns>
    static FileStream? Open(string folder)
    {
        for (int tries = 0; ; tries++)
        {
            try
            {
                Directory.CreateDirectory(folder);
                return new FileStream(Path.Combine(folder, FileName), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (tries < MostTries)
            {
                Thread.Sleep(TimeBetweenTries);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return null;
            }
        }
    }

    static (int Relay, int Services)? Read(FileStream note)
    {
        using var reader = new StreamReader(note, leaveOpen: true);
        return reader.ReadToEnd().Split(' ') is [var relay, var services]
            && ushort.TryParse(relay, CultureInfo.InvariantCulture, out ushort relayPort) && ushort.TryParse(services, CultureInfo.InvariantCulture, out ushort servicesPort)
            && relayPort > 0 && servicesPort > 0
            ? (relayPort, servicesPort)
            : null;
    }

    static void Write(FileStream note, LocalServerOptions chosen)
    {
        note.SetLength(0);
        using var writer = new StreamWriter(note, leaveOpen: true);
        writer.Write(string.Create(CultureInfo.InvariantCulture, $"{chosen.RelayPort} {chosen.ServicesPort}"));
    }
}
