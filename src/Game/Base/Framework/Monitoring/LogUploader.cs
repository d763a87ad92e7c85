using System.Net;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Veyra.Base.Framework;

/// <summary>Sends reports to the game server in the background. If the server doesn't accept any, the game isn't affected.</summary>
public static class LogUploader
{
    /// <summary>Maximum number of queued events.</summary>
    const int MostWaiting = 500;

    /// <summary>Number of events per request.</summary>
    const int BatchSize = 50;

    /// <summary>Time between two uploads.</summary>
    static readonly TimeSpan pause = TimeSpan.FromSeconds(20);

    /// <summary>Time limit of a normal request.</summary>
    static readonly TimeSpan longestWait = TimeSpan.FromSeconds(15);

    /// <summary>Time limit for uploading a file.</summary>
    static readonly TimeSpan longestUpload = TimeSpan.FromMinutes(2);
    static readonly JsonSerializerOptions readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static readonly SemaphoreSlim turn = new(1);

    /// <summary>Queued events, oldest first. If the queue is full, the oldest event is dropped.</summary>
    static readonly Queue<TraceEvent> waiting = new(MostWaiting);

    static bool isOpen;

    /// <summary>Starts sending reports.</summary>
    public static void Init()
    {
        if (isOpen)
            return;
        isOpen = true;
        ClientOperationUtility.UploadAddress = static () => new Uri(PlatformService.Address + "/reports/logs/");
        ClientOperationUtility.Http = HttpProxy.Client;
        ClientOperationUtility.Proof = PlatformService.ProofFor;
        Task.Run(SendFromTimeToTime).Forget();
    }

    /// <summary>Queues an event. This is cheap enough for the main thread.</summary>
    internal static void UploadLog(TraceEvent content)
    {
        if (!isOpen)
            return;
        lock (waiting)
        {
            if (waiting.Count == MostWaiting)
                waiting.Dequeue();
            waiting.Enqueue(content);
        }
    }

    /// <summary>Sends all queued events, as long as the server accepts them. Thread-safe.</summary>
    public static async Task Flush()
    {
        await turn.WaitAsync().ConfigureAwait(false);
        try
        {
            while (Next() is { Length: > 0 } batch && await Send(batch).ConfigureAwait(false))
                Remove(batch);
        }
        finally
        {
            turn.Release();
        }
    }

    /// <summary>Sends a report and returns the status of the answer, or null if the server doesn't answer.</summary>
    internal static async Task<HttpStatusCode?> Send(string path, byte[] report) => (await Ask(path, report).ConfigureAwait(false)).Status;

    internal static Task<(HttpStatusCode? Status, string Answer)> Ask(string path, byte[] report) =>
        Send(new HttpRequestMessage(HttpMethod.Post, PlatformService.Address + path) { Content = new ByteArrayContent(report) },
            longestWait);

    /// <summary>
    /// Uploads a file and reports the progress from 0 to 1. Returns the answer's text or the error; the status is null if the server
    /// doesn't answer.
    /// </summary>
    internal static async Task<(HttpStatusCode? Status, string Answer)> SendFile(string path, string file, Action<float> progress)
    {
        await using var source = File.OpenRead(file);
        var request = new HttpRequestMessage(HttpMethod.Post,
            PlatformService.Address + path) { Content = new WatchedContent(source, progress) };
        request.Headers.Add("File-Name", Uri.EscapeDataString(Path.GetFileName(file)));
        return await Send(request, longestUpload).ConfigureAwait(false);
    }

    static async Task<(HttpStatusCode? Status, string Answer)> Send(HttpRequestMessage message, TimeSpan longest)
    {
        using var request = message;
        request.Headers.Authorization = PlatformService.ProofFor(request.RequestUri!);
        using var limit = new CancellationTokenSource(longest);
        try
        {
            using var response = await HttpProxy.Client.SendAsync(request, limit.Token).ConfigureAwait(false);
            return (response.StatusCode, await response.Content.ReadAsStringAsync(limit.Token).ConfigureAwait(false));
        }
        catch (Exception fault) when (fault is HttpRequestException or OperationCanceledException)
        {
            return (null, fault.Message);
        }
    }

    static async Task SendFromTimeToTime()
    {
        using var timer = new PeriodicTimer(pause);
        while (await timer.WaitForNextTickAsync().ConfigureAwait(false))
            await Flush().ConfigureAwait(false);
    }

    /// <summary>
    /// Sends events and returns whether they can be removed from the queue. Before the player has logged in, nothing is sent.
    /// </summary>
    static async Task<bool> Send(TraceEvent[] batch)
    {
        if (PlatformService.ProofFor(new Uri(PlatformService.Address)) == null)
            return false;
        var json = JsonSerializer.SerializeToUtf8Bytes(Array.ConvertAll(batch, static entry => entry.ToFields()), readable);
        var answer = await Send("/reports/events", json).ConfigureAwait(false);
        // If the server can't read the events now, it won't later either.
        return answer is HttpStatusCode.OK or HttpStatusCode.BadRequest or HttpStatusCode.RequestEntityTooLarge;
    }

    static TraceEvent[] Next()
    {
        lock (waiting)
            return [.. waiting.Take(BatchSize)];
    }

    /// <summary>Removes sent events from the queue. Some may have been dropped in the meantime.</summary>
    static void Remove(TraceEvent[] sent)
    {
        lock (waiting)
            while (waiting.TryPeek(out var first) && Array.Exists(sent, entry => ReferenceEquals(entry, first)))
                waiting.Dequeue();
    }
}
