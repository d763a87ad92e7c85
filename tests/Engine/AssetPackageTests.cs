/*
 * Tests a package of downloaded game files against a host that fails on demand. A typical test
 * publishes versions on the in-memory FaultyHost, opens a package on a temporary folder and waits
 * for its tasks with Finish, which steps the game loop on the test's own thread. Update keeps to
 * one order: request the version, fetch its manifest, download what is missing, and only then mark
 * the version complete. Several packages opened on one folder stand for restarts of the program,
 * and the host's list of requests shows what was really asked for.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Engine.Assets;
using Engine;

namespace EngineTests;

public sealed class AssetPackageTests : IDisposable
{
    /// <summary>
    /// patience keeps a hang from blocking the tests forever; briefly is how long a request waits
    /// for a host that is expected to fail.
    /// </summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(60), briefly = TimeSpan.FromMilliseconds(200);

    readonly GameLoop loop = new(new ManualClock());
    /// <summary>
    /// xUnit creates the class anew for each test case, so no case sees another's files. Within a
    /// case the folder outlives the packages opened on it.
    /// </summary>
    readonly string cache = Directory.CreateTempSubdirectory("package-").FullName;
    readonly FaultyHost host = new();

    public void Dispose() => Directory.Delete(cache, recursive: true);

    [Fact]
    public void Only_new_files_are_downloaded_and_old_ones_are_deleted()
    {
        host.Publish("v1.1", ("a", "one"), ("b", "two"));
        Assert.True(Update());
        host.Publish("v1.2", ("a", "one"), ("b", "three"));
        host.Asked.Clear();
        var package = Open();
        Assert.True(Update(package));
        // The file of "one" isn't asked for: its name is the hash of its content, and the first
        // update already stored it.
        Assert.Equal(["P.version", "P_v1.2.manifest", host.FileOf("three")], host.Asked);
        Assert.Equal("three", Read(package, "b"));

        Finish(package.ClearUnusedAsync());
        // The manifest of v1.1 and the file of "two" are gone. Both sides are sorted because the
        // file system promises no order.
        Assert.Equal(new[] { "1.0_P.version", "P_v1.2.manifest", host.FileOf("one"), host.FileOf("three") }.Order(),
            Directory.EnumerateFiles(Path.Combine(cache, "P")).Select(Path.GetFileName).Order());
    }

    [Theory]
    [InlineData(Fault.Damaged)]
    [InlineData(Fault.Cut)]
    [InlineData(Fault.Foreign)]
    [InlineData(Fault.Away)]
    [InlineData(Fault.Silent)]
    public void A_faulty_host_leaves_the_last_complete_version_playable(Fault fault)
    {
        // As text, v1.10 sorts before v1.9, so these versions can't be ranked by comparing
        // strings.
        host.Publish("v1.9", ("a", "old"));
        Assert.True(Update());
        host.Publish("v1.10", ("a", "new"), ("b", "more"));
        // 100 faults outlast the retries of a download, whereas the 2 faults of the next test
        // don't.
        host.Faults[host.FileOf("new")] = (fault, 100);
        var package = Open();
        Assert.False(Update(package));
        Assert.Equal("v1.9", package.CompleteVersion);
        // Clearing runs while v1.10 is incomplete. It must still spare the files of v1.9, which
        // are read below without a host.
        Finish(package.ClearUnusedAsync());

        host.IsAway = true;
        var next = Open();
        Assert.ThrowsAny<Exception>(() => Finish(next.RequestVersionAsync(patience)));
        // Nobody answers now, so the manifest of the complete version has to come from the folder.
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
    public void A_download_is_retried_after_a_temporary_fault(Fault fault)
    {
        host.Publish("v1.1", ("a", "one"));
        // The first two requests fail and the third gets the whole file, so the download must try
        // at least three times.
        host.Faults[host.FileOf("one")] = (fault, 2);
        var package = Open();
        Finish(package.UpdateManifestAsync("v1.1", patience));
        var download = package.CreateDownload(timeout: patience);
        Assert.Equal((1, 3), (download.TotalCount, download.TotalBytes));
        Assert.True(Run(download));
        // Bytes of failed attempts must not stay in the count: Cut delivers 2 bytes twice before
        // the full 3, and the result has to be 3, not 7.
        Assert.Equal((1, 3), (download.CurrentCount, download.CurrentBytes));
    }

    [Fact]
    public void Locally_damaged_files_are_never_loaded_and_are_downloaded_again()
    {
        host.Publish("v1.1", ("a", "one"), ("b", "two"));
        Assert.True(Update());
        // "0ne" has the right length, so only its hash gives it away; "tw" is already too short.
        File.WriteAllText(Path.Combine(cache, "P", host.FileOf("one")), "0ne");
        File.WriteAllText(Path.Combine(cache, "P", host.FileOf("two")), "tw");
        var package = Open();
        Finish(package.UpdateManifestAsync("v1.1", patience));
        Assert.Equal(2, package.CreateDownload().TotalCount);
        // The download above was counted but not run, so opening the asset has to fetch the sound
        // file itself.
        Assert.Equal("one", Read(package, "a"));
        Assert.Equal("two", Read(package, "b"));
        // Files are also checked while the game runs.
        File.WriteAllText(Path.Combine(cache, "P", host.FileOf("one")), "on");
        File.Delete(Path.Combine(cache, "P", host.FileOf("two")));
        Assert.Equal("one", Read(package, "a"));
        Assert.Equal("two", Read(package, "b"));
    }

    [Fact]
    public void A_faulty_manifest_or_version_file_changes_nothing()
    {
        host.Publish("v1.1", ("a", "one"));
        var package = Open();
        Assert.True(Update(package));
        host.Publish("v1.2", ("a", "two"));
        foreach (var fault in (Fault[])[Fault.Damaged, Fault.Cut, Fault.Foreign, Fault.Away, Fault.Silent, Fault.Endless])
        {
            host.Faults["P_v1.2.manifest"] = (fault, 1);
            Refuses(package.UpdateManifestAsync("v1.2", briefly));
            host.Faults["P.version"] = (fault, 1);
            // The version file is bare text without a checksum. Damaged turns v1.2 into w1.2 and
            // Cut leaves "v1.", so a refusal isn't demanded for these two.
            if (fault is not (Fault.Damaged or Fault.Cut))
                Refuses(package.RequestVersionAsync(briefly));
            Assert.Equal(("v1.1", "one"), (package.Version, Read(package, "a")));
        }

        // The exception must not be a cancellation, which would end the start of the game without a message.
        void Refuses(Task task) =>
            Assert.IsNotType<OperationCanceledException>(Assert.ThrowsAny<Exception>(() => Finish(task)), exactMatch: false);
    }

    /// <summary>
    /// The game uses the names in a manifest as paths, and its numbers as positions in files. Invalid ones could lead to files outside of
    /// the game's folder.
    /// </summary>
    [Theory]
    [InlineData("bundle ../../letter 3")]
    [InlineData("bundle {0} -3")]
    [InlineData("bundle {0} 3\nasset text 1 3 - a")]
    [InlineData("bundle {0} 3\nasset text 0 99999999999999999999 - a")]
    [InlineData("bundle {0} 9223372036854775807\nasset text 9223372036854775807 9 - a")]
    public void A_manifest_with_invalid_paths_or_ranges_is_refused(string lines)
    {
        // {0} becomes a valid file name, which leaves one flaw per case. In the third, 1 and 3 add
        // up to 4, past the bundle's 3 bytes; the fourth has a number too large for 64 bits; in
        // the last, adding 9 to the largest long would wrap to a negative number.
        var text = $"package P v1.1\n{string.Format(lines, host.FileOf("one"))}\n";
        // The end line carries the correct hash of the text, so the refusal can't come from the
        // checksum.
        var file = Encoding.UTF8.GetBytes($"{text}end {host.FileOf(text)}\n");
        Assert.Throws<InvalidDataException>(() => PackageManifest.Read(file, "P", "v1.1"));
    }

    /// <summary>The operating system refuses to write more than a few bytes.</summary>
    [Fact]
    public void A_full_disk_leaves_the_last_complete_version_playable()
    {
        host.Publish("v1.1", ("a", "old"));
        Assert.True(Update());
        host.Publish("v1.2", ("a", new string('n', 100_000)), ("b", "more"));
        using (new FullDisk(room: 64_000))
        {
            Assert.False(Update(Open()));
            // The manifest of v1.2 still fitted into the room beside that of v1.1, so it was the
            // download of 100,000 bytes that failed.
            Assert.Equal(2, Directory.GetFiles(Path.Combine(cache, "P"), "*.manifest").Length);
        }
        using (new FullDisk(room: 0))
        {
            var package = Open();
            Assert.ThrowsAny<Exception>(() => Finish(package.UpdateManifestAsync(host.Publish("v1.3", ("a", "new")), patience)));
            // With no room at all, going back to v1.1, marking it and clearing must still work,
            // because its files are already in the folder.
            Finish(package.UpdateManifestAsync(package.CompleteVersion!, patience));
            package.MarkComplete();
            Finish(package.ClearUnusedAsync());
            Assert.Equal(("v1.1", "old"), (package.Version, Read(package, "a")));
        }
        Assert.True(Update());
        Assert.Equal("v1.3", Open().CompleteVersion);
    }

    /// <summary>A copy of the folder stands for what a killed program leaves behind.</summary>
    [Fact]
    public void A_killed_download_leaves_the_last_complete_version_playable()
    {
        host.Publish("v1.1", ("a", "old"));
        Assert.True(Update());
        var text = new string('n', 100_000);
        host.Publish("v1.2", ("a", text), ("b", "more"));
        // The first request stops after 50,000 of 100,000 bytes. The fault is then used up, so the
        // update at the end gets the whole file.
        host.Faults[host.FileOf(text)] = (Fault.Stuck, 1);
        var package = Open();
        Finish(package.UpdateManifestAsync("v1.2", patience));
        using var end = new CancellationTokenSource();
        var run = package.CreateDownload(timeout: patience).RunAsync(end.Token);
        // These waits don't step the loop, so the download has to write its files without it. A
        // listed file may be gone before its length is read, hence Exists.
        Assert.True(SpinWait.SpinUntil(() => Directory.GetFiles(Path.Combine(cache, "P"), "*.part")
            .Any(static file => new FileInfo(file) is { Exists: true, Length: > 0 }), patience));
        Assert.True(SpinWait.SpinUntil(() => File.Exists(Path.Combine(cache, "P", host.FileOf("more"))), patience));
        // File.Copy fails for a file that is being written, so cp makes the copy.
        var left = Directory.CreateDirectory(Path.Combine(cache, "left")).FullName;
        using (var copy = Process.Start("cp", ["-r", Path.Combine(cache, "P"), left]))
            copy.WaitForExit();
        // Cancelled only after the copy was made, so nothing the download does on its way out can
        // change the copy.
        end.Cancel();
        Assert.ThrowsAny<OperationCanceledException>(() => Finish(run));

        host.IsAway = true;
        package = new AssetPackage("P", null, left, host, "1.0");
        Finish(package.UpdateManifestAsync(package.CompleteVersion!, patience));
        Assert.Equal(("v1.1", "old"), (package.Version, Read(package, "a")));
        host.IsAway = false;
        host.Asked.Clear();
        Assert.True(Update(package));
        // The copy already holds the manifest of v1.2 and the file of "more", so only the
        // interrupted file is asked for again.
        Assert.Equal(["P.version", host.FileOf(text)], host.Asked);
        Finish(package.ClearUnusedAsync());
        Assert.Empty(Directory.GetFiles(Path.Combine(left, "P"), "*.part"));
    }

    /// <summary>
    /// Each release of the program must look for its version again, because it may need newer files than the release before.
    /// </summary>
    [Fact]
    public void Another_release_reuses_files_but_not_the_version()
    {
        host.Publish("v1.1", ("a", "one"));
        Assert.True(Update());
        // Same folder, but release 2.0 instead of the 1.0 that Open passes. The release is part of
        // the stored version's file name, as in 1.0_P.version.
        var package = new AssetPackage("P", null, cache, host, "2.0");
        Assert.Null(package.CompleteVersion);
        Finish(package.UpdateManifestAsync("v1.1", patience));
        /// <summary>
        /// Downloads an update. Tests that expect a fault use a short timeout; the others get a long one, because the machine may be busy.
        /// </summary>
        Assert.Equal(0, package.CreateDownload().TotalCount);
    }

    /// <summary>
    /// Calling this again on the same folder acts as a restart: the new package knows only what the
    /// folder holds.
    /// </summary>
    AssetPackage Open() => new("P", null, cache, host, "1.0");

    /// <summary>Tests that expect a fault use a short timeout. A sound host gets a long one, because the machine may be busy.</summary>
    bool Update(AssetPackage? package = null)
    {
        package ??= Open();
        var version = package.RequestVersionAsync(patience);
        // Finished before Result is read, because Result would block the thread that has to step
        // the loop.
        Finish(version);
        Finish(package.UpdateManifestAsync(version.Result, patience));
        if (!Run(package.CreateDownload(timeout: host.IsFaulty ? briefly : patience)))
            return false;
        package.MarkComplete();
        // Reached only after a successful download, so a failed one leaves CompleteVersion at the
        // version before.
        return true;
    }

    bool Run(PackageDownload download)
    {
        download.RetryPause = TimeSpan.Zero;
        var run = download.RunAsync();
        Finish(run);
        return run.Result;
    }

    /// <summary>Runs the loop until the task has ended: its continuations run there.</summary>
    void Finish(Task task)
    {
        Assert.True(SpinWait.SpinUntil(() =>
        {
            loop.Step();
            return task.IsCompleted;
        }, patience));
        // Rethrows the task's own exception instead of an AggregateException, so that tests can
        // check for cancellation by type.
        task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Doesn't step the loop, so Open must manage without it even when it has to download a damaged
    /// file again.
    /// </summary>
    static string Read(AssetPackage package, string address) => new StreamReader(package.Open(address)).ReadToEnd();

    /// <summary>
    /// Damaged and Cut alter the content, Foreign and Endless replace it. Away fails at once, while
    /// Silent before the first byte and Stuck after half the file wait until they are cancelled.
    /// </summary>
    public enum Fault { None, Damaged, Cut, Foreign, Away, Silent, Endless, Stuck }

    sealed class FaultyHost : IPackageHost
    {
        readonly Dictionary<string, byte[]> files = [];

        /// <summary>
        /// Makes each request fail, whatever Faults says. IsFaulty ignores it.
        /// </summary>
        public bool IsAway;

        /// <summary>The fault of each file, and how many times it occurs.</summary>
        public Dictionary<string, (Fault Fault, int Times)> Faults { get; } = [];

        public bool IsFaulty => Faults.Values.Any(static fault => fault.Times > 0);

        /// <summary>
        /// Holds requests in order, failed ones included. It is also the lock that guards Faults
        /// during requests.
        /// </summary>
        public List<string> Asked { get; } = [];

        public string FileOf(string content) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(content)));

        public string Publish(string version, params (string Address, string Content)[] assets)
        {
            foreach (var (_, content) in assets)
                files[FileOf(content)] = Encoding.UTF8.GetBytes(content);
            files["P.version"] = Encoding.UTF8.GetBytes(version);
            // Each asset fills a bundle of its own. Lengths are counted in characters, so contents
            // must be ASCII to match their UTF-8 bytes.
            files[$"P_{version}.manifest"] = new PackageManifest("P", version, assets.Select(asset => new PackedAsset(
                new AssetInfo(asset.Address, "text", asset.Content.Length, "-"),
                new PackageBundle(FileOf(asset.Content), asset.Content.Length), 0))).Write();
            return version;
        }

        public async Task<Stream> OpenAsync(string fileName, bool fresh, CancellationToken cancel)
        {
            Fault fault;
            // Requests may come from several threads, so noting the name and using up a fault have
            // to be one step.
            lock (Asked)
            {
                Asked.Add(fileName);
                (fault, var times) = Faults.GetValueOrDefault(fileName);
                // Covers files without a fault and those whose faults are used up. With (Cut, 2),
                // two requests are cut and the third is whole.
                if (times == 0)
                    fault = Fault.None;
                else
                    Faults[fileName] = (fault, times - 1);
            }
            if (IsAway || fault == Fault.Away)
                throw new HttpRequestException("nobody answers");
            if (fault == Fault.Silent)
                await Task.Delay(Timeout.Infinite, cancel);
            // A copy, so that damaging it leaves the published file intact for the next request.
            var bytes = files[fileName].ToArray();
            // Flips one bit and keeps the length: "one" becomes "nne".
            if (fault == Fault.Damaged)
                bytes[0] ^= 1;
            if (fault == Fault.Stuck)
                return new StuckStream(bytes[..(bytes.Length / 2)]);
            // Endless is 17 MiB of zeros, far more than any file published here.
            return new MemoryStream(fault switch
            {
                Fault.Cut => bytes[..^1],
                Fault.Endless => new byte[17 << 20],
                Fault.Foreign => "something else altogether"u8.ToArray(),
                _ => bytes,
            });
        }
    }

    /// <summary>A stream that stays open after these bytes and sends nothing more.</summary>
    sealed class StuckStream(byte[] bytes) : MemoryStream(bytes)
    {
        /// <summary>
        /// Waits at the end instead of returning 0, which a reader would take for the end of the
        /// file. Only cancellation ends the wait, with an exception.
        /// </summary>
        public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancel = default)
        {
            if (Position == Length)
                await Task.Delay(Timeout.Infinite, cancel);
            return Read(buffer.Span);
        }
    }
}
