using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Veyra.NetModule;

/// The certificate that a server makes for itself at its first start.
public static class ServerCertificate
{
    public static X509Certificate2 LoadOrCreate(string file)
    {
        if (File.Exists(file))
            return X509CertificateLoader.LoadPkcs12FromFile(file, null);
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Veyra", key, HashAlgorithmName.SHA256);
        using var made = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddYears(20));
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        // It holds the private key.
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var stream = new FileStream(file, options))
            stream.Write(made.Export(X509ContentType.Pfx));
        return X509CertificateLoader.LoadPkcs12FromFile(file, null);
    }
}
