using System.Globalization;
using System.Net;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Mvc;

namespace Veyra.Server.Web;

/// What games tell of themselves: what was played, what went wrong, and whole logs. It lies in one folder, under names that begin
/// with the time; when that is full, the oldest go.
sealed class Reports(GameServer server, string folder)
{
    /// In bytes.
    const int LongestEvents = 64 << 10, LongestCrash = 256 << 10, LongestLog = 4 << 20;

    /// What one address may leave in an hour.
    const int MostCrashes = 10, MostBytes = 40 << 20;

    const double Hour = 3600;

    static readonly JsonSerializerOptions readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly Lock door = new();
    readonly Dictionary<IPAddress, (Budget Crashes, Budget Bytes)> budgets = [];
    long size = -1;
    int count;

    /// In bytes.
    internal long Room { get; init; } = 500 << 20;

    internal void Offer(WebApplication app)
    {
        app.MapPost("/reports/events", (Delegate)KeepEvents).WithMetadata(new RequestSizeLimitAttribute(LongestEvents));
        app.MapPost("/reports/crashes", (Delegate)KeepCrash).WithMetadata(new RequestSizeLimitAttribute(LongestCrash));
        app.MapPut("/reports/logs/{**name}", (Delegate)KeepLog).WithMetadata(new RequestSizeLimitAttribute(LongestLog));
    }

    /// One line for each, in a file for each hour. Who sends them, and from where, the server knows itself.
    async Task<IResult> KeepEvents(HttpContext context)
    {
        if (FindSender(context) is not { } account)
            return Results.Unauthorized();
        var body = await Read(context);
        var lines = new StringBuilder();
        try
        {
            foreach (var fields in JsonSerializer.Deserialize<Dictionary<string, string>[]>(body) ?? [])
            {
                fields["account"] = $"{account}";
                fields["ip"] = $"{context.Connection.RemoteIpAddress}";
                lines.Append(JsonSerializer.Serialize(fields, readable)).Append('\n');
            }
        }
        catch (Exception fault) when (fault is JsonException or NullReferenceException)
        {
            return Results.BadRequest();
        }
        return Keep(context, $"{Now:yyyy-MM-dd_HH}.events.jsonl", Encoding.UTF8.GetBytes(lines.ToString()));
    }

    /// Also from who never got as far as the login.
    async Task<IResult> KeepCrash(HttpContext context) =>
        Spend(context, crashes: 1) ? Keep(context, NewName("crash.txt"), await Read(context)) : TooMany;

    async Task<IResult> KeepLog(HttpContext context) => FindSender(context) is { } account
        ? Keep(context, NewName($"{account}.log"), await Read(context)) : Results.Unauthorized();

    static IResult TooMany => Results.StatusCode(StatusCodes.Status429TooManyRequests);

    DateTimeOffset Now => server.Clock.GetUtcNow();

    string NewName(string kind) => $"{Now:yyyy-MM-dd_HH-mm-ss}_{Interlocked.Increment(ref count)}.{kind}";

    static async Task<byte[]> Read(HttpContext context)
    {
        var body = new MemoryStream();
        await context.Request.Body.CopyToAsync(body, context.RequestAborted);
        return body.ToArray();
    }

    /// Null when he has no login.
    ulong? FindSender(HttpContext context)
    {
        const string scheme = "Bearer ";
        var proof = $"{context.Request.Headers.Authorization}";
        return proof.StartsWith(scheme, StringComparison.Ordinal) && proof[scheme.Length..].Split(':') is [var name, var ticket]
            && ulong.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var account)
            && server.Tickets.Find(account, ticket) != null ? account : null;
    }

    bool Spend(HttpContext context, int crashes = 0, int bytes = 0)
    {
        if (context.Connection.RemoteIpAddress is not { } address)
            return true;
        lock (door)
        {
            // Who hasn't been heard for an hour has all his budget again.
            if (budgets.Count >= 10_000)
                budgets.Clear();
            if (!budgets.TryGetValue(address, out var budget))
                budgets[address] = budget = (new(server.Clock, MostCrashes / Hour, Hour), new(server.Clock, MostBytes / Hour, Hour));
            return budget.Crashes.Spend(crashes) && budget.Bytes.Spend(bytes);
        }
    }

    IResult Keep(HttpContext context, string name, byte[] report)
    {
        if (!Spend(context, bytes: report.Length))
            return TooMany;
        lock (door)
            try
            {
                Directory.CreateDirectory(folder);
                using (var file = new FileStream(Path.Combine(folder, name), FileMode.Append))
                    file.Write(report);
                if (size < 0)
                    size = new DirectoryInfo(folder).GetFiles().Sum(static file => file.Length);
                else
                    size += report.Length;
                if (size > Room)
                    MakeRoom();
                return Results.Ok();
            }
            catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"A report isn't kept: {fault.Message}");
                return Results.StatusCode(StatusCodes.Status507InsufficientStorage);
            }
    }

    void MakeRoom()
    {
        foreach (var file in new DirectoryInfo(folder).GetFiles().OrderBy(static file => file.Name, StringComparer.Ordinal))
        {
            if (size <= Room)
                return;
            size -= file.Length;
            file.Delete();
        }
    }
}
