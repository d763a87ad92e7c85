using System.Net;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Veyra.Base.Framework;

/// Brings reports to the server on which the player plays, off the main thread. A server that takes none costs him nothing.
public static class LogUploader
{
    const int MostWaiting = 500, BatchSize = 50;

    static readonly TimeSpan pause = TimeSpan.FromSeconds(20), longestWait = TimeSpan.FromSeconds(15),
        longestUpload = TimeSpan.FromMinutes(2);
    static readonly JsonSerializerOptions readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    static readonly SemaphoreSlim turn = new(1);

    /// The oldest first. Who waits too long goes.
    static readonly Queue<TraceEvent> waiting = new(MostWaiting);

    static bool isOpen;

    /// From now on reports are sent.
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

    /// Costs the main thread next to nothing.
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

    /// All that waits, as far as the server takes it. Any thread.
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

    /// Null when nobody answers.
    internal static async Task<HttpStatusCode?> Send(string path, byte[] report) => (await Ask(path, report).ConfigureAwait(false)).Status;

    internal static Task<(HttpStatusCode? Status, string Answer)> Ask(string path, byte[] report) =>
        Send(new HttpRequestMessage(HttpMethod.Post, PlatformService.Address + path) { Content = new ByteArrayContent(report) },
            longestWait);

    /// Tells how much of the file has gone, from 0 to 1. The answer's text, or what went wrong; no status when nobody answers.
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

    /// Events of who hasn't logged in yet wait until he has.
    static async Task<bool> Send(TraceEvent[] batch)
    {
        if (PlatformService.ProofFor(new Uri(PlatformService.Address)) == null)
            return false;
        var json = JsonSerializer.SerializeToUtf8Bytes(Array.ConvertAll(batch, static entry => entry.ToFields()), readable);
        var answer = await Send("/reports/events", json).ConfigureAwait(false);
        // What it can't read it won't read later either.
        return answer is HttpStatusCode.OK or HttpStatusCode.BadRequest or HttpStatusCode.RequestEntityTooLarge;
    }

    static TraceEvent[] Next()
    {
        lock (waiting)
            return [.. waiting.Take(BatchSize)];
    }

    /// Some of them may have gone meanwhile.
    static void Remove(TraceEvent[] sent)
    {
        lock (waiting)
            while (waiting.TryPeek(out var first) && Array.Exists(sent, entry => ReferenceEquals(entry, first)))
                waiting.Dequeue();
    }
}
