using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Quorvane.Data;

namespace Quorvane.Backend.Rpc;

/// <summary>What a server shows to clients on other machines. They remember it, so it must stay the same.</summary>
public static class ServerCertificate
{
    static readonly TimeSpan Lifetime = TimeSpan.FromDays(365 * 20);

    /// <summary>Reads the certificate and its key from a file, which only its owner may read. The first start makes both.</summary>
    /// <exception cref="InvalidDataException">The file is damaged. Nobody makes a new one by themselves: players would take it for a stranger's.</exception>
    public static X509Certificate2 LoadOrCreate(string file)
    {
        if (!File.Exists(file))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            AtomicFile.Write(file, Create(), forOwnerOnly: true);   // half of one would keep the server from starting ever again
        }

        try
        {
            return X509CertificateLoader.LoadPkcs12FromFile(file, password: null);
        }
        catch (CryptographicException error)
        {
            throw new InvalidDataException($"{file} is damaged. Put a copy of it back, or delete it: players' games then ask whether they may trust the new one.", error);
        }
    }

    static byte[] Create()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        DateTimeOffset now = DateTimeOffset.UtcNow;
        using X509Certificate2 certificate = new CertificateRequest("CN=Zandrove services", key, HashAlgorithmName.SHA256)
            .CreateSelfSigned(now.AddDays(-1), now + Lifetime);
        return certificate.Export(X509ContentType.Pkcs12);
    }
}
