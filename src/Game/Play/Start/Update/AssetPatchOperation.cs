/*
 * Run takes the packages through three steps: request the versions, update the manifests, download
 * the files. Each step goes through Do, which lets the player give up only if every package still
 * has a complete version. After success unused files are deleted; after giving up, the manifests
 * are set back to the complete versions. Then the packages are opened for the game, unless the
 * first one has changed and the player is told to restart.
 */
using Engine.Assets;
using Veyra.Protocol;

namespace Veyra.Play.Start.Update;

/// <summary>Updates the packages before the game starts. If that fails, the player can continue with the last complete version.</summary>
sealed class AssetPatchOperation(SplashScreenPanel splash)
{
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(60);

    /// <summary>
    /// The order matters: Run treats the first package as the one that holds the update screens.
    /// </summary>
    readonly AssetPackage[] packages = [.. UpdateConfig.PackageNames.Select(Open)];
    /// <summary>
    /// Filled by RequestPackageVersion and read by UpdatePackageManifest, so the steps must run in
    /// that order.
    /// </summary>
    readonly Dictionary<AssetPackage, string> versions = [];
    /// <summary>
    /// Remembers the player's consent, so that a repeated download step doesn't ask again.
    /// </summary>
    bool isAgreed;

    /// <summary>
    /// One package without a complete version is enough to rule out the old files. Run relies on
    /// this when it returns to CompleteVersion without a null check.
    /// </summary>
    bool CanPlayOldFiles => packages.All(static package => package.CompleteVersion != null);

    /// <summary>Returns the package that is in use, or creates it.</summary>
    internal static AssetPackage Open(string name) => AssetStore.Find(name)?.Source as AssetPackage
        ?? new AssetPackage(name, LoaderManager.GetDefaultBuildinRoot(), LoaderManager.GetDefaultCacheRoot(),
            new WebPackageHost(HttpProxy.Client, $"{VersionManager.hostServerIP}/{VersionManager.appVersion}"), VersionManager.appVersion);

    /// <summary>Updates all packages. Returns the newest of their versions.</summary>
    internal async Task<string> Run()
    {
        // Must be read before the steps, because they change the version of this same package
        // object.
        var shownVersion = packages[0].Version;
        // The first step that returns false skips the rest.
        var isUpToDate = await Do("请求资源版本", "版本信息请求失败", RequestPackageVersion)
            && await Do("更新资源清单", "清单更新失败", UpdatePackageManifest)
            && await Do("正在下载资源文件", "下载失败", DownloadPackageFiles);
        splash.HideDownload();
        // Some manifests may already be new when a later step fails, so all of them go back to
        // versions whose files are complete.
        if (isUpToDate)
            await ClearCacheBundle();
        else
            foreach (var package in packages)
                await package.UpdateManifestAsync(package.CompleteVersion!, timeout);
        if (packages[0].Version != shownVersion)
        {
            // The packages for the update screens themselves have changed, so the game must be restarted.
            await SplashPopUpsPanel.Tell("系统提示", "本次更新需要重启游戏。", "退出");
            SplashPopUpsPanel.Quit();
        }
        foreach (var package in packages.Skip(1))
            AssetStore.Open(package.Name, package);
        // Compares as version numbers, not as text: v1.10.0 ranks above v1.9.0. A version that
        // can't be parsed ranks lowest.
        return packages.Select(static package => package.Version)
            .MaxBy(static version => Version.TryParse(version?.TrimStart('v'), out var number) ? number : null) ?? "";
    }

    /// <summary>Runs a step. Returns false if it fails and the player prefers to continue with the old files.</summary>
    async Task<bool> Do(string info, string fault, Func<Task> step)
    {
        splash.ShowPatchInfo(info);
        return await SplashPopUpsPanel.Try(fault, step, CanPlayOldFiles ? "继续" : null);
    }

    async Task RequestPackageVersion()
    {
        // When hot updates are closed, a package keeps its complete version and no request is
        // sent. A package without one still has to ask.
        foreach (var package in packages)
            versions[package] = VersionManager.close_hot_update && package.CompleteVersion is { } here ? here
                : await package.RequestVersionAsync(timeout);
    }

    async Task UpdatePackageManifest()
    {
        foreach (var package in packages)
            await package.UpdateManifestAsync(versions[package], timeout);
    }

    async Task DownloadPackageFiles()
    {
        var downloads = packages.Select(static package => package.CreateDownload()).Where(static download => download.TotalCount > 0)
            .ToArray();
        if (downloads.Length > 0)
            await Download(downloads);
        // Reached only if nothing was missing or Download didn't throw, so a failed download never
        // marks a version as complete.
        foreach (var package in packages)
            package.MarkComplete();
    }

    async Task Download(PackageDownload[] downloads)
    {
        var count = downloads.Sum(static download => download.TotalCount);
        var size = downloads.Sum(static download => download.TotalBytes);
        // Checked before the player is asked. The exception makes the step fail with a message
        // that shows free and needed space.
        if (GetAvailableDiskSpace() is var free && free < size)
            throw new IOException(
                $"{Phrase.Of("磁盘空间不足")}\n{DataFolder.Path}: {UpdateDownloadingWidget.FormatFileSize(free)} "
                + $"/ {UpdateDownloadingWidget.FormatFileSize(size)}");
        if (!isAgreed && !await Agree(count, size))
            SplashPopUpsPanel.Quit();
        isAgreed = true;
        Trace.PostEvent("DownloadPackageFiles");

        var failures = new List<string>();
        foreach (var download in downloads)
        {
            // Each download reports only itself, so the sums run over all of them: 2 of 3 files
            // and 0 of 1 give 2 / 4 = 0.5. The count can't be zero, since empty downloads were
            // filtered out.
            download.Progressed += () => splash.ShowDownload(downloads.Sum(static part => part.CurrentBytes), size,
                downloads.Sum(static part => part.CurrentCount) / (float)count);
            download.Failed += (file, error) => failures.Add($"{download.PackageName} {file[..8]}: {error}");
        }
        // A failed file is only noted in the list, so the others can still finish. Afterwards the
        // first failure stands for all and makes the step fail.
        await Task.WhenAll(downloads.Select(static download => download.RunAsync()));
        splash.HideDownload();
        if (failures.Count > 0)
            throw new IOException(failures[0]);
        Trace.PostEvent("DownloadPackageOver");
    }

    /// <summary>
    /// The second question appears only on mobile data, and only after the first was answered with
    /// yes.
    /// </summary>
    static async Task<bool> Agree(int count, long size) =>
        await SplashPopUpsPanel.Ask("系统提示", Phrase.Of("发现{0}个文件需要更新，总计{1}", count, UpdateDownloadingWidget.FormatFileSize(size)), "下载",
            "取消")
        && (!Reachability.IsMobileData || await SplashPopUpsPanel.Ask("系统提示", "当前使用4G网络，是否继续更新？", "继续", "取消"));

    /// <summary>Deletes unused files. Those that are in use are deleted at the next start.</summary>
    async Task ClearCacheBundle()
    {
        splash.ShowPatchInfo("清理未使用的缓存文件");
        try
        {
            await Task.WhenAll(packages.Select(static package => package.ClearUnusedAsync()));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Leftover files don't keep the game from starting, so a fault is only logged.
            MLog.Warning?.Log(LogModule.Update + "AssetPatchOperation: " + exception.Message);
        }
    }

    static long GetAvailableDiskSpace() => new DriveInfo(DataFolder.Path).AvailableFreeSpace;
}
