using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Engine;

namespace Veyra.NetModule;

/// Remembers the certificate that each server showed first, and trusts no other from then on.
public sealed class KnownServers(string file)
{
    readonly Lock _lock = new();
    string? _doubt;

    /// Those that were seen for the first time, for the player to compare.
    public ConcurrentQueue<(string Address, string Fingerprint)> New { get; } = [];

    /// Why the last server that wasn't trusted wasn't, for the player. Said once.
    public string? TakeDoubt() => Interlocked.Exchange(ref _doubt, null);

    public bool Trusts(string address, X509Certificate? certificate)
    {
        if (certificate == null)
            return false;
        var shown = Fingerprint(certificate);
        lock (_lock)
        {
            var servers = (File.Exists(file) ? File.ReadAllLines(file) : []).Select(static line => line.Split(' ', 2)).ToLookup(static words => words[0], static words => words[^1]);
            if (servers[address].FirstOrDefault() is { } known)
            {
                if (known == shown)
                    return true;
                Log.Error($"{address} shows the certificate {shown}, but showed {known} before. "
                    + $"Someone may be listening in. If the server really has a new one, remove its line from {file}.");
                _doubt = $"{address} 的证书已改变，可能有人在冒充它。\nIts certificate has changed: somebody may pretend to be this server. If it really has a new one, remove its line from\n{file}";
                return false;
            }
            Remember($"{address} {shown}");
            // Another port of a server that is known.
            if (servers.Any(server => HostOf(server.Key) == HostOf(address) && server.Contains(shown)))
                return true;
        }
        Log.Warning($"First connection to {address}. Compare its certificate with what the server printed: {shown}");
        New.Enqueue((address, shown));
        return true;
    }

    /// In groups that people can compare.
    public static string Fingerprint(X509Certificate certificate) =>
        string.Join(' ', Convert.ToHexStringLower(SHA256.HashData(certificate.GetRawCertData())).Chunk(8).Select(static digits => new string(digits)));

    /// On a full disk it is new once more the next time.
    void Remember(string server)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            File.AppendAllLines(file, [server]);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The server isn't remembered: {fault.Message}");
        }
    }

    static string HostOf(string address) => address[..address.LastIndexOf(':')];
}
