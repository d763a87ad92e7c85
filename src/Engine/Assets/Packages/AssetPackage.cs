using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Engine.Assets;

/// <summary>
/// A package of assets that is shipped with the program or downloaded into a cache. Files are named by their hash and only moved into place
/// when they are complete, so the last complete version stays usable whatever fails.
/// </summary>
public sealed class AssetPackage : IAssetSource
{
    /// <summary>Largest size in bytes that is accepted for a version file or manifest.</summary>
    const int LongestList = 16 << 20;

    readonly string? shipped;
    readonly string cache;
    readonly string mark;
    readonly IPackageHost? host;
    readonly ConcurrentDictionary<string, string> checkedBundles = new();
    readonly Lock fetching = new();
    volatile PackageManifest? manifest;

    /// <summary>
    /// Creates a package. Without a host nothing can be downloaded. Without a shipped folder only the cache is used. A version that was
    /// marked complete by another <paramref name="release"/> of the program doesn't count as complete, though its files are used.
    /// </summary>
    public AssetPackage(string name, string? shippedFolder, string cacheFolder, IPackageHost? host = null, string release = "")
    {
        Name = name;
        shipped = shippedFolder;
        this.host = host;
        cache = Path.Combine(cacheFolder, name);
        mark = $"{release}_{PackageManifest.VersionFileName(name)}";
        Directory.CreateDirectory(cache);
    }

    public string Name { get; }

    /// <summary>Version of the manifest in use; null before the first one.</summary>
    public string? Version => manifest?.Version;

    /// <summary>The newest version that was shipped with the program or marked as complete; null if there is none.</summary>
    public string? CompleteVersion => new[] { ReadVersion(shipped, PackageManifest.VersionFileName(Name)), ReadVersion(cache, mark) }
        .MaxBy(version => System.Version.TryParse(version?.TrimStart('v'), out var number) ? number : null);

    /// <summary>Asks the host for its newest version.</summary>
    public async Task<string> RequestVersionAsync(TimeSpan timeout) =>
        ToVersion(await ReadFromHost(PackageManifest.VersionFileName(Name), fresh: true, timeout))
        ?? throw new InvalidDataException($"the host didn't send a valid version of {Name}");

    /// <summary>
    /// Switches to a version and checks which of its files exist locally. Missing files are fetched when an asset needs them, or in advance
    /// by <see cref="CreateDownload"/>.
    /// </summary>
    public async Task UpdateManifestAsync(string version, TimeSpan timeout)
    {
        var file = PackageManifest.FileName(Name, version);
        var newer = ReadLocalManifest(file, version);
        if (newer == null)
        {
            var bytes = await ReadFromHost(file, fresh: false, timeout);
            newer = PackageManifest.Read(bytes, Name, version);
            Place(file, bytes);
        }
        await Task.Run(() => Parallel.ForEach(newer.Bundles, bundle => CheckLocal(bundle)));
        manifest = newer;
    }

    /// <summary>Creates a download of all files that the current version still lacks.</summary>
    public PackageDownload CreateDownload(int atOnce = 10, int retries = 3, TimeSpan? timeout = null) =>
        new(this, ListMissing(), atOnce, retries, timeout ?? TimeSpan.FromSeconds(60));

    /// <summary>Marks the current version as the one to return to if a later update fails. Throws if files are missing.</summary>
    public void MarkComplete()
    {
        if (ListMissing().Length > 0)
            throw new InvalidOperationException($"{Name} {Version} is not complete.");
        if (CompleteVersion != Manifest.Version)
            Place(mark, System.Text.Encoding.UTF8.GetBytes(Manifest.Version));
    }

    /// <summary>Deletes all cached files that neither the current version nor the last complete one needs.</summary>
    public Task ClearUnusedAsync() => Task.Run(() =>
    {
        var needed = new HashSet<string> { mark };
        foreach (var version in new[] { Version, ReadVersion(cache, mark) }.OfType<string>().Distinct())
        {
            var file = PackageManifest.FileName(Name, version);
            needed.Add(file);
            needed.UnionWith(ReadLocalManifest(file, version)?.Bundles.Select(bundle => bundle.Hash) ?? []);
        }
        foreach (var path in Directory.EnumerateFiles(cache))
            if (!needed.Contains(Path.GetFileName(path)))
                File.Delete(path);
    });

    public AssetInfo? Find(string address) => manifest?.Assets.GetValueOrDefault(address)?.Info;

    public IEnumerable<string> List(string prefix) =>
        manifest?.Assets.Keys.Where(address => address.StartsWith(prefix, StringComparison.Ordinal)) ?? [];

    public Stream Open(string address)
    {
        if (manifest?.Assets.GetValueOrDefault(address) is not { } asset)
            throw new FileNotFoundException($"{Name} {Version} has no asset '{address}'.", address);
        var bytes = new byte[asset.Info.Size];
        using var bundle = File.OpenHandle(FindOrFetch(asset.Bundle));
        for (var read = 0; read < bytes.Length;)
            read += RandomAccess.Read(bundle, bytes.AsSpan(read), asset.Offset + read) is > 0 and var count ? count
                : throw new EndOfStreamException();
        return new MemoryStream(bytes, writable: false);
    }

    /// <summary>Downloads a bundle into the cache. The time-out starts again each time that data arrives.</summary>
    internal async Task FetchAsync(PackageBundle bundle, TimeSpan timeout, Action<int>? received, CancellationToken cancel)
    {
        var half = Path.Combine(cache, $"{bundle.Hash}.{Guid.NewGuid():N}.part");
        try
        {
            using var time = CancellationTokenSource.CreateLinkedTokenSource(cancel);
            time.CancelAfter(timeout);
            using (var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256))
            {
                await using var source = await Host.OpenAsync(bundle.Hash, fresh: false, time.Token);
                await using var target = File.Create(half);
                var buffer = new byte[64 * 1024];
                while (await source.ReadAsync(buffer, time.Token) is > 0 and var count)
                {
                    time.CancelAfter(timeout);
                    hash.AppendData(buffer, 0, count);
                    await target.WriteAsync(buffer.AsMemory(0, count), time.Token);
                    received?.Invoke(count);
                    if (target.Length > bundle.Size)
                        break;
                }
                if (Convert.ToHexStringLower(hash.GetHashAndReset()) != bundle.Hash)
                    throw new InvalidDataException("the downloaded file is damaged or isn't the expected one");
                target.Flush(flushToDisk: true);
            }
            var whole = Path.Combine(cache, bundle.Hash);
            File.Move(half, whole, overwrite: true);
            checkedBundles[bundle.Hash] = whole;
        }
        catch (OperationCanceledException) when (!cancel.IsCancellationRequested)
        {
            throw new TimeoutException($"the host sent nothing for {timeout.TotalSeconds:0} s");
        }
        finally
        {
            File.Delete(half);
        }
    }

    PackageManifest Manifest => manifest ?? throw new InvalidOperationException($"{Name} has no manifest yet.");

    IPackageHost Host => host ?? throw new IOException($"{Name} has no host to download from.");

    PackageBundle[] ListMissing() => [.. Manifest.Bundles.Where(bundle => !checkedBundles.ContainsKey(bundle.Hash))];

    string FindOrFetch(PackageBundle bundle)
    {
        if (checkedBundles.TryGetValue(bundle.Hash, out var path) && new FileInfo(path) is { Exists: true } file
            && file.Length == bundle.Size)
            return path;
        lock (fetching)
        {
            if (!CheckLocal(bundle))
                Task.Run(() => FetchAsync(bundle, TimeSpan.FromSeconds(60), null, CancellationToken.None)).GetAwaiter().GetResult();
            return checkedBundles[bundle.Hash];
        }
    }

    /// <summary>Returns true if the bundle exists locally and is intact. A damaged file in the cache is deleted.</summary>
    bool CheckLocal(PackageBundle bundle)
    {
        foreach (var folder in new[] { shipped, cache }.OfType<string>())
        {
            var path = Path.Combine(folder, bundle.Hash);
            if (!File.Exists(path))
                continue;
            using (var file = File.OpenRead(path))
                if (file.Length == bundle.Size && Convert.ToHexStringLower(SHA256.HashData(file)) == bundle.Hash)
                {
                    checkedBundles[bundle.Hash] = path;
                    return true;
                }
            Log.Warning($"{path} is damaged and will be downloaded again.");
            if (folder == cache)
                File.Delete(path);
        }
        checkedBundles.TryRemove(bundle.Hash, out _);
        return false;
    }

    PackageManifest? ReadLocalManifest(string file, string version)
    {
        foreach (var folder in new[] { shipped, cache }.OfType<string>())
            try
            {
                if (File.Exists(Path.Combine(folder, file)))
                    return PackageManifest.Read(File.ReadAllBytes(Path.Combine(folder, file)), Name, version);
            }
            catch (InvalidDataException exception)
            {
                Log.Warning($"{Path.Combine(folder, file)}: {exception.Message}");
            }
        return null;
    }

    static string? ReadVersion(string? folder, string file)
    {
        var path = Path.Combine(folder ?? "", file);
        return folder != null && File.Exists(path) ? ToVersion(File.ReadAllBytes(path)) : null;
    }

    /// <summary>Returns the version, or null if the text can't be one.</summary>
    static string? ToVersion(byte[] bytes)
    {
        var version = System.Text.Encoding.UTF8.GetString(bytes).Trim();
        return version.Length is > 0 and < 64 && version.All(c => char.IsAsciiLetterOrDigit(c) || c is '.' or '-') ? version : null;
    }

    async Task<byte[]> ReadFromHost(string file, bool fresh, TimeSpan timeout)
    {
        using var time = new CancellationTokenSource(timeout);
        try
        {
            await using var stream = await Host.OpenAsync(file, fresh, time.Token);
            using var bytes = new MemoryStream();
            var buffer = new byte[64 * 1024];
            while (await stream.ReadAsync(buffer, time.Token) is > 0 and var count)
            {
                bytes.Write(buffer, 0, count);
                if (bytes.Length > LongestList)
                    throw new InvalidDataException($"the host sent too much data for {file}");
            }
            return bytes.ToArray();
        }
        catch (OperationCanceledException)
        {
            throw new TimeoutException($"the host didn't send {file} within {timeout.TotalSeconds:0} s");
        }
    }

    /// <summary>Writes a file through a temporary one, so that a complete file exists at any moment, even after a power failure.</summary>
    void Place(string file, byte[] bytes)
    {
        var half = Path.Combine(cache, file + ".part");
        try
        {
            using (var target = File.Create(half))
            {
                target.Write(bytes);
                target.Flush(flushToDisk: true);
            }
            File.Move(half, Path.Combine(cache, file), overwrite: true);
        }
        finally
        {
            File.Delete(half);
        }
    }
}
