/*
 * Keeps one self-signed certificate in a file, so that it stays the same across restarts;
 * KnownServers refuses a server whose certificate has changed. On the first start, LoadOrCreate
 * writes a new key and certificate as PFX, then reads them back through Load like on later starts.
 */
using System.Security.Cryptography.X509Certificates;
using System.Security.Cryptography;

namespace Veyra.Protocol;

/// <summary>Creates the server's certificate at its first start and loads it later.</summary>
public static class ServerCertificate
{
    public static X509Certificate2 LoadOrCreate(string file)
    {
        if (File.Exists(file))
            return Load(file);
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Veyra", key, HashAlgorithmName.SHA256);
        using var made = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddYears(20));
        // CreateNew fails if the file has appeared since the check above, so an existing key isn't
        // overwritten.
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        // The file contains the private key, so other users must not read it.
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var stream = new FileStream(file, options))
            stream.Write(made.Export(X509ContentType.Pfx));
        return Load(file);
    }

    static X509Certificate2 Load(string file)
    {
        try
        {
            return X509CertificateLoader.LoadPkcs12FromFile(file, null);
        }
        catch (CryptographicException fault)
        {
            // A damaged file stops here instead of being replaced, because clients would refuse
            // the new certificate.
            throw new IOException(
                $"{file} contains no valid certificate: {fault.Message} Delete the file to let the server create a new one.", fault);
        }
    }
}
