using System.Collections.Concurrent;
using System.Security.Cryptography.X509Certificates;
using System.Security.Cryptography;

namespace Veyra.Protocol;

/// <summary>Remembers the first certificate of each server and trusts no other one later.</summary>
public sealed class KnownServers(string file)
{
    readonly Lock gate = new();
    string? doubt;

    /// <summary>Servers that were seen for the first time, so that the player can compare their fingerprints.</summary>
    public ConcurrentQueue<(string Address, string Fingerprint)> New { get; } = [];

    /// <summary>Returns the reason for which a server wasn't trusted, to be shown to the player, and clears it.</summary>
    public string? TakeDoubt() => Interlocked.Exchange(ref doubt, null);

    /// <summary>Returns the name under which the file lists a server.</summary>
    public static string NameOf(Uri server) => $"{server.Host}:{server.Port}";

    /// <summary>Addresses of all known servers.</summary>
    public string[] Addresses
    {
        get
        {
            lock (gate)
                return [.. Read().Select(static server => server.Key)];
        }
    }

    public bool Trusts(string address, X509Certificate? certificate)
    {
        if (certificate == null)
            return false;
        var shown = Fingerprint(certificate);
        lock (gate)
        {
            var servers = Read();
            if (servers[address].FirstOrDefault() is { } known)
            {
                if (known == shown)
                    return true;
                Log.Error($"{address} shows the certificate {shown}, but showed {known} before. "
                    + $"Someone may be listening in. If the server really has a new one, remove its line from {file}.");
                doubt = Phrase.Of("{0} 的证书已改变，可能有人在冒充它。如果它确实换了新证书，请从下面的文件中删除它那一行：\n{1}", address, file);
                return false;
            }
            var isOtherPort = servers.Any(server => HostOf(server.Key) == HostOf(address) && server.Contains(shown));
            Remember($"{address} {shown}\n");
            if (isOtherPort)
                return true;
        }
        Log.Warning($"First connection to {address}. Compare its certificate with what the server printed: {shown}");
        New.Enqueue((address, shown));
        return true;
    }

    /// <summary>Returns the fingerprint of a certificate in groups that people can compare.</summary>
    public static string Fingerprint(X509Certificate certificate) =>
        string.Join(' ', Convert.ToHexStringLower(SHA256.HashData(certificate.GetRawCertData())).Chunk(8)
            .Select(static digits => new string(digits)));

    /// <summary>Reads the certificates by address. People may have edited the file.</summary>
    ILookup<string, string> Read() => (File.Exists(file) ? File.ReadAllText(file) : "").Split('\n')
        .Select(static line => line.Trim().Split(' ', 2)).Where(static words => words.Length == 2 && words[0].Contains(':'))
        .ToLookup(static words => words[0], static words => words[1]);

    /// <summary>Saves a server. If the disk is full, the server counts as new again next time.</summary>
    void Remember(string server)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            var isAtLineStart = !File.Exists(file) || File.ReadAllText(file) is "" or [.., '\n'];
            File.AppendAllText(file, isAtLineStart ? server : "\n" + server);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The server's certificate can't be saved: {fault.Message}");
        }
    }

    static string HostOf(string address) => address[..address.LastIndexOf(':')];
}
