using System.Net.Security;
using System.Security.Cryptography.X509Certificates;
using Microsoft.Extensions.Logging;

namespace Quorvane.RpcSupport;

/// <summary>
/// Lets players use each other's servers, whose certificates no authority has signed: the first one that a host shows is
/// remembered in a file, and from then on the host must show the same. Give <see cref="Check"/> to a connection.
/// </summary>
public sealed class KnownServers(string file, ILogger log)
{
    readonly Lock changing = new();

    public bool Check(object connection, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors errors)
    {
        if (errors == SslPolicyErrors.None)
            return true;
        if (certificate is null)
            return false;

        string host = ((SslStream)connection).TargetHostName;
        string shown = certificate.GetCertHashString(System.Security.Cryptography.HashAlgorithmName.SHA256);
        lock (changing)
        {
            string? known = Read(host);
            if (known is null)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
                File.AppendAllLines(file, [$"{host} {shown}"]);
                log.LogInformation("{Host} is new; its certificate {Fingerprint} is remembered in {File}.", host, shown, file);
                return true;
            }

            if (known == shown)
                return true;
        }

        log.LogError(
            "{Host} shows another certificate than before, so somebody may be listening in. If the server was set up anew, delete its line in {File}.", host, file);
        return false;
    }

    string? Read(string host) => File.Exists(file)
        ? File.ReadLines(file).Select(line => line.Split(' ')).FirstOrDefault(words => words.Length == 2 && words[0] == host)?[1]
        : null;
}
