using System.Net.Security;
using System.Security.Cryptography.X509Certificates;
using Microsoft.Extensions.Logging;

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

    /// <summary>Judges what the server behind a port shows.</summary>
    public RemoteCertificateValidationCallback CheckOf(string host, int port) =>
        (_, certificate, _, errors) => Check(host, port, certificate, errors);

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
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
                File.AppendAllLines(file, [$"{server} {shown}"]);
                log.LogInformation("{Server} is new; its certificate {Fingerprint} is remembered in {File}.", server, shown, file);
                return true;
            }

            if (known == shown)
                return true;
        }

        log.LogError(
            "{Server} shows another certificate than before, so somebody may be listening in. If it was set up anew, delete its line in {File}.", server, file);
        return false;
    }

    string? Read(string server) => File.Exists(file)
        ? File.ReadLines(file).Select(line => line.Split(' ')).FirstOrDefault(words => words.Length == 2 && words[0] == server)?[1]
        : null;
}
