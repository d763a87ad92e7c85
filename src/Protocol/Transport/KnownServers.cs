using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Engine;

namespace Veyra.NetModule;

/// Remembers the certificate that each server showed first, and trusts no other from then on.
public sealed class KnownServers(string file)
{
    readonly Lock _lock = new();

    public bool Trusts(string address, X509Certificate? certificate)
    {
        if (certificate == null)
            return false;
        var shown = Fingerprint(certificate);
        lock (_lock)
        {
            var known = (File.Exists(file) ? File.ReadAllLines(file) : [])
                .Select(line => line.Split(' '))
                .FirstOrDefault(words => words[0] == address)?[^1];
            if (known == shown)
                return true;
            if (known != null)
            {
                Log.Error($"{address} shows the certificate {shown}, but showed {known} before. "
                    + $"Someone may be listening in. If the server really has a new one, remove its line from {file}.");
                return false;
            }
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            File.AppendAllLines(file, [$"{address} {shown}"]);
            Log.Warning($"First connection to {address}. Compare its certificate with what the server printed: {shown}");
            return true;
        }
    }

    public static string Fingerprint(X509Certificate certificate) =>
        Convert.ToHexStringLower(SHA256.HashData(certificate.GetRawCertData()));
}
