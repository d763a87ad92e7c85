using System.Security.Cryptography;
using System.Text;
using Engine;
using Engine.Assets;

namespace EngineTests;

public sealed class AssetPackageTests : IDisposable
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    readonly GameLoop loop = new(new ManualClock());
    readonly string cache = Directory.CreateTempSubdirectory("package-").FullName;
    readonly FaultyHost host = new();

    public void Dispose() => Directory.Delete(cache, recursive: true);

    [Fact]
    public void Only_new_files_are_downloaded_and_old_ones_cleared()
    {
        host.Publish("v1.1", ("a", "one"), ("b", "two"));
        Assert.True(Update());
        host.Publish("v1.2", ("a", "one"), ("b", "three"));
        host.Asked.Clear();
        var package = Open();
        Assert.True(Update(package));
        Assert.Equal(["P.version", "P_v1.2.manifest", host.FileOf("three")], host.Asked);
        Assert.Equal("three", Read(package, "b"));

        Finish(package.ClearUnusedAsync());
        Assert.Equal(new[] { "P.version", "P_v1.2.manifest", host.FileOf("one"), host.FileOf("three") }.Order(),
            Directory.EnumerateFiles(Path.Combine(cache, "P")).Select(Path.GetFileName).Order());
    }

    [Theory]
    [InlineData(Fault.Damaged)]
    [InlineData(Fault.Cut)]
    [InlineData(Fault.Foreign)]
    [InlineData(Fault.Away)]
    [InlineData(Fault.Silent)]
    public void A_host_in_trouble_leaves_the_last_complete_version_playable(Fault fault)
    {
        host.Publish("v1.9", ("a", "old"));
        Assert.True(Update());
        host.Publish("v1.10", ("a", "new"), ("b", "more"));
        host.Faults[host.FileOf("new")] = (fault, 100);
        var package = Open();
        Assert.False(Update(package));
        Assert.Equal("v1.9", package.CompleteVersion);
        Finish(package.ClearUnusedAsync());

        host.IsAway = true;
        var next = Open();
        Assert.ThrowsAny<Exception>(() => Finish(next.RequestVersionAsync(patience)));
        Finish(next.UpdateManifestAsync(next.CompleteVersion!, patience));
        Assert.Equal("old", Read(next, "a"));

        host.IsAway = false;
        host.Faults.Clear();
        Assert.True(Update(next));
        Assert.Equal(("new", "v1.10"), (Read(next, "a"), next.CompleteVersion));
    }

    [Theory]
    [InlineData(Fault.Damaged)]
    [InlineData(Fault.Cut)]
    [InlineData(Fault.Away)]
    public void A_passing_fault_costs_only_another_try(Fault fault)
    {
        host.Publish("v1.1", ("a", "one"));
        host.Faults[host.FileOf("one")] = (fault, 2);
        var package = Open();
        Finish(package.UpdateManifestAsync("v1.1", patience));
        var download = package.CreateDownload(timeout: patience);
        Assert.Equal((1, 3), (download.TotalCount, download.TotalBytes));
        Assert.True(Run(download));
        Assert.Equal((1, 3), (download.CurrentCount, download.CurrentBytes));
    }

    [Fact]
    public void Files_damaged_at_home_are_never_loaded_and_come_again()
    {
        host.Publish("v1.1", ("a", "one"), ("b", "two"));
        Assert.True(Update());
        File.WriteAllText(Path.Combine(cache, "P", host.FileOf("one")), "0ne");
        File.WriteAllText(Path.Combine(cache, "P", host.FileOf("two")), "tw");
        var package = Open();
        Finish(package.UpdateManifestAsync("v1.1", patience));
        Assert.Equal(2, package.CreateDownload().TotalCount);
        Assert.Equal("one", Read(package, "a"));
        Assert.Equal("two", Read(package, "b"));
    }

    [Fact]
    public void A_wrong_manifest_changes_nothing()
    {
        host.Publish("v1.1", ("a", "one"));
        var package = Open();
        Assert.True(Update(package));
        foreach (var fault in (Fault[])[Fault.Damaged, Fault.Cut, Fault.Foreign, Fault.Away])
        {
            host.Publish("v1.2", ("a", "two"));
            host.Faults["P_v1.2.manifest"] = (fault, 1);
            Assert.ThrowsAny<Exception>(() => Finish(package.UpdateManifestAsync("v1.2", patience)));
            Assert.Equal(("v1.1", "one"), (package.Version, Read(package, "a")));
        }
    }

    AssetPackage Open() => new("P", null, cache, host);

    bool Update(AssetPackage? package = null)
    {
        package ??= Open();
        var version = package.RequestVersionAsync(patience);
        Finish(version);
        Finish(package.UpdateManifestAsync(version.Result, patience));
        return Run(package.CreateDownload(timeout: TimeSpan.FromMilliseconds(200)));
    }

    bool Run(PackageDownload download)
    {
        download.RetryPause = TimeSpan.Zero;
        var run = download.RunAsync();
        Finish(run);
        return run.Result;
    }

    /// Tasks come back to the loop, which a test turns by hand.
    void Finish(Task task)
    {
        Assert.True(SpinWait.SpinUntil(() =>
        {
            loop.Step();
            return task.IsCompleted;
        }, patience));
        task.GetAwaiter().GetResult();
    }

    static string Read(AssetPackage package, string address) => new StreamReader(package.Open(address)).ReadToEnd();

    public enum Fault { None, Damaged, Cut, Foreign, Away, Silent }

    sealed class FaultyHost : IPackageHost
    {
        readonly Dictionary<string, byte[]> files = [];

        public bool IsAway;

        /// What goes wrong with a file, and how often.
        public Dictionary<string, (Fault Fault, int Times)> Faults { get; } = [];

        public List<string> Asked { get; } = [];

        public string FileOf(string content) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(content)));

        public void Publish(string version, params (string Address, string Content)[] assets)
        {
            foreach (var (_, content) in assets)
                files[FileOf(content)] = Encoding.UTF8.GetBytes(content);
            files["P.version"] = Encoding.UTF8.GetBytes(version);
            files[$"P_{version}.manifest"] = new PackageManifest("P", version, assets.Select(asset => new PackedAsset(
                new AssetInfo(asset.Address, "text", asset.Content.Length, "-"), new PackageBundle(FileOf(asset.Content), asset.Content.Length), 0))).Write();
        }

        public async Task<Stream> OpenAsync(string fileName, bool fresh, CancellationToken cancel)
        {
            Fault fault;
            lock (Asked)
            {
                Asked.Add(fileName);
                (fault, var times) = Faults.GetValueOrDefault(fileName);
                if (times == 0)
                    fault = Fault.None;
                else
                    Faults[fileName] = (fault, times - 1);
            }
            if (IsAway || fault == Fault.Away)
                throw new HttpRequestException("nobody answers");
            if (fault == Fault.Silent)
                await Task.Delay(Timeout.Infinite, cancel);
            var bytes = files[fileName].ToArray();
            if (fault == Fault.Damaged)
                bytes[0] ^= 1;
            return new MemoryStream(fault switch
            {
                Fault.Cut => bytes[..^1],
                Fault.Foreign => "something else altogether"u8.ToArray(),
                _ => bytes,
            });
        }
    }
}
