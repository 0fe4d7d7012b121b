using System.Net.Security;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Microsoft.Extensions.Logging;
using Quorvane.Data;

namespace Quorvane.RpcSupport;

/// <summary>
/// Lets players use each other's servers, whose certificates no authority has signed: the first one that a server shows is
/// remembered in a file, and from then on it must show the same. Two servers on one host are two servers. Give
/// <see cref="CheckOf"/> to a connection.
/// </summary>
public sealed class KnownServers(string file, ILogger log)
{
    /// <summary>Lines of earlier versions name no port; all servers had this one.</summary>
    const int PortOfOldLines = 2222;

    readonly Lock changing = new();

    /// <summary>What servers have shown that was not what they had shown before.</summary>
    readonly Dictionary<string, string> strangers = [];

    /// <summary>While the disk takes nothing, they are remembered for this run.</summary>
    readonly Dictionary<string, string> unwritten = [];

    /// <summary>Judges what the server behind a port shows.</summary>
    public RemoteCertificateValidationCallback CheckOf(string host, int port) =>
        (_, certificate, _, errors) => Check(host, port, certificate, errors);

    /// <summary>After the server has shown another certificate than before: lets it in from now on. Null when it hasn't.</summary>
    public Action? FindTrust(string host, int port)
    {
        string server = $"{host}:{port}";
        lock (changing)
            return strangers.TryGetValue(server, out string? shown) ? () => Trust(server, host, port, shown) : null;
    }

    void Trust(string server, string host, int port, string shown)
    {
        lock (changing)
        {
            strangers.Remove(server);
            string[] lines = File.Exists(file) ? File.ReadAllLines(file) : [];
            IEnumerable<string> others = lines.Where(line => !line.StartsWith($"{server} ", StringComparison.Ordinal)
                && (port != PortOfOldLines || !line.StartsWith($"{host} ", StringComparison.Ordinal)));

            // With the others' lines lost on a full disk, anybody could pass for them.
            Remember(server, shown, () => AtomicFile.Write(file, Encoding.UTF8.GetBytes(string.Join('\n', [.. others, $"{server} {shown}", ""]))));
        }

        log.LogInformation("{Server} was set up anew, as the player says; its certificate {Fingerprint} is remembered.", server, shown);
    }

    bool Check(string host, int port, X509Certificate? certificate, SslPolicyErrors errors)
    {
        if (errors == SslPolicyErrors.None)
            return true;
        if (certificate is null)
            return false;

        string server = $"{host}:{port}";
        string shown = certificate.GetCertHashString(System.Security.Cryptography.HashAlgorithmName.SHA256);
        lock (changing)
        {
            string? known = Read(server) ?? (port == PortOfOldLines ? Read(host) : null);
            if (known is null)
            {
                Remember(server, shown, () => File.AppendAllLines(file, [$"{server} {shown}"]));
                log.LogInformation("{Server} is new; its certificate is {Fingerprint}.", server, shown);
                return true;
            }

            if (known == shown)
                return true;
            strangers[server] = shown;
        }

        log.LogError(
            "{Server} shows another certificate than before, so somebody may be listening in. Its line in {File} has the old one.", server, file);
        return false;
    }

    /// <summary>Nobody is kept from playing by a full disk.</summary>
    void Remember(string server, string shown, Action write)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            write();
            unwritten.Remove(server);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            unwritten[server] = shown;
            log.LogWarning("The certificate of {Server} is remembered only until the game ends, since {File} can't be written: {Reason}", server, file, error.Message);
        }
    }

    string? Read(string server) => unwritten.TryGetValue(server, out string? shown) ? shown : File.Exists(file)
        ? File.ReadLines(file).Select(line => line.Split(' ')).FirstOrDefault(words => words.Length == 2 && words[0] == server)?[1]
        : null;
}
