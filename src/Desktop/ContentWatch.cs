using System.Diagnostics;
using Engine.Assets;

namespace Veyra.Desktop;

/// <summary>
/// Watches the folder content/ while the game runs from its sources. Changed files are built and reloaded into the running game.
/// </summary>
sealed class ContentWatch : IDisposable
{
    /// <summary>Time to wait after a change, because editors write a file in several steps.</summary>
    static readonly TimeSpan pause = TimeSpan.FromMilliseconds(100);

    readonly ContentFolder assets;
    readonly string builder;
    readonly FileSystemWatcher watcher;
    int isWaiting;

    ContentWatch(ContentFolder assets, string builder, string sources)
    {
        this.assets = assets;
        this.builder = builder;
        watcher = new FileSystemWatcher(sources) { IncludeSubdirectories = true };
        watcher.Changed += (_, change) => Notice(change);
        watcher.Created += (_, change) => Notice(change);
        watcher.Renamed += (_, change) => Notice(change);
        watcher.Deleted += (_, change) => Notice(change);
        watcher.EnableRaisingEvents = true;
    }

    /// <summary>Starts watching. Returns null in an installed game, which has no sources.</summary>
    public static ContentWatch? Start(ContentFolder assets)
    {
        var builder = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../bin/Builder/release/Builder"));
        var sources = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../../content"));
        return File.Exists(builder) && Directory.Exists(sources) ? new ContentWatch(assets, builder, sources) : null;
    }

    public void Dispose() => watcher.Dispose();

    void Notice(FileSystemEventArgs change)
    {
        if (!change.FullPath.EndsWith(".cs") && Interlocked.Exchange(ref isWaiting, 1) == 0)
            CookAsync().Forget();
    }

    async Task CookAsync()
    {
        await Task.Delay(pause);
        isWaiting = 0;
        using var cooking = Process.Start(builder);
        await cooking.WaitForExitAsync();
        await Frame.ToMainThread();
        assets.Refresh();
        foreach (var store in AssetStore.All)
            store.Refresh();
    }
}
