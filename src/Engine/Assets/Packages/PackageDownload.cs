using System.Collections.Concurrent;

namespace Engine.Assets;

/// <summary>Downloads the missing files of a package, several at a time. Events are raised on the main thread.</summary>
public sealed class PackageDownload
{
    readonly AssetPackage package;
    readonly PackageBundle[] missing;
    readonly int atOnce;
    readonly int retries;
    readonly TimeSpan timeout;
    readonly ConcurrentQueue<(string File, string Error)> failures = new();
    int done;
    long received;

    internal PackageDownload(AssetPackage package, PackageBundle[] missing, int atOnce, int retries, TimeSpan timeout)
    {
        this.package = package;
        this.missing = missing;
        this.atOnce = atOnce;
        this.retries = retries;
        this.timeout = timeout;
    }

    public string PackageName => package.Name;

    public int TotalCount => missing.Length;

    public long TotalBytes => missing.Sum(bundle => bundle.Size);

    public int CurrentCount => done;

    public long CurrentBytes => Interlocked.Read(ref received);

    /// <summary>Time before a failed file is tried again.</summary>
    public TimeSpan RetryPause { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>Called at most once per frame while data arrives.</summary>
    public event Action? Progressed;

    /// <summary>Called with the name of a file that failed after all retries, and the reason.</summary>
    public event Action<string, string>? Failed;

    /// <summary>Runs the download. Returns true if every file has arrived.</summary>
    public async Task<bool> RunAsync(CancellationToken cancel = default)
    {
        var work = Task.Run(() => Parallel.ForEachAsync(missing,
            new ParallelOptions { MaxDegreeOfParallelism = atOnce, CancellationToken = cancel }, FetchAsync));
        var reported = -1L;
        var succeeded = true;
        while (true)
        {
            var isOver = work.IsCompleted;
            if (CurrentBytes != reported)
                Progressed?.Invoke();
            reported = CurrentBytes;
            while (failures.TryDequeue(out var failure))
            {
                succeeded = false;
                Failed?.Invoke(failure.File, failure.Error);
            }
            if (isOver)
                break;
            await Frame.Next();
        }
        await work;
        return succeeded;
    }

    async ValueTask FetchAsync(PackageBundle bundle, CancellationToken cancel)
    {
        for (var attempt = 0; ; attempt++)
        {
            var arrived = 0;
            try
            {
                await package.FetchAsync(bundle, timeout, Count, cancel);
                Interlocked.Increment(ref done);
                return;
            }
            catch (Exception exception) when (exception is not OperationCanceledException)
            {
                Interlocked.Add(ref received, -arrived);
                if (attempt == retries)
                {
                    failures.Enqueue((bundle.Hash, exception.Message));
                    return;
                }
                await Task.Delay(RetryPause, cancel);
            }

            void Count(int bytes)
            {
                arrived += bytes;
                Interlocked.Add(ref received, bytes);
            }
        }
    }
}
