using System.Collections.Concurrent;

namespace Engine.Assets;

/// Brings the missing files of a package, several at once. Events come on the main thread.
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

    /// How long a failed file waits for its next try.
    public TimeSpan RetryPause { get; set; } = TimeSpan.FromSeconds(1);

    /// At most once a frame.
    public event Action? Progressed;

    /// With the name of a file that failed for good, and why.
    public event Action<string, string>? Failed;

    /// True when every file has arrived.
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
