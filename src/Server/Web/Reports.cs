using System.Net;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Mvc;

namespace Veyra.Server.Web;

/// <summary>Stores the statistics, crash reports and logs that clients send.</summary>
sealed class Reports(GameServer server, ReportFolder folder)
{
    /// <summary>Maximum size of a list of events in bytes.</summary>
    const int LongestEvents = 64 << 10;

    /// <summary>Maximum size of a crash report in bytes.</summary>
    const int LongestCrash = 256 << 10;

    /// <summary>Maximum size of a log in bytes.</summary>
    const int LongestLog = 4 << 20;

    /// <summary>Crash reports that one address may send in an hour.</summary>
    const int MostCrashes = 10;

    /// <summary>Bytes that one address may send in an hour.</summary>
    const int MostBytes = 40 << 20;

    const double Hour = 3600;

    static readonly JsonSerializerOptions readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly Budgets<IPAddress> crashes = new(server.Clock, MostCrashes / Hour, Hour), bytes = new(server.Clock, MostBytes / Hour, Hour);

    internal void Offer(WebApplication app)
    {
        app.MapPost("/reports/events", (Delegate)KeepEvents).WithMetadata(new RequestSizeLimitAttribute(LongestEvents));
        app.MapPost("/reports/crashes", (Delegate)KeepCrash).WithMetadata(new RequestSizeLimitAttribute(LongestCrash));
        app.MapPut("/reports/logs/{**name}", (Delegate)KeepLog).WithMetadata(new RequestSizeLimitAttribute(LongestLog));
    }

    /// <summary>Stores events as one line each, in a file for each hour. The account and address are added by the server.</summary>
    async Task<IResult> KeepEvents(HttpContext context)
    {
        if (server.Tickets.FindSender(context) is not { } account)
            return Results.Unauthorized();
        var body = await ReportFolder.Read(context);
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
        return Keep(context, $"{folder.Now:yyyy-MM-dd_HH}.events.jsonl", Encoding.UTF8.GetBytes(lines.ToString()));
    }

    /// <summary>Stores a crash report. Needs no login, since the client may have crashed before it.</summary>
    async Task<IResult> KeepCrash(HttpContext context) =>
        crashes.Spend(context, 1) ? Keep(context, folder.NewName("crash.txt"), await ReportFolder.Read(context)) : TooMany;

    async Task<IResult> KeepLog(HttpContext context) => server.Tickets.FindSender(context) is { } account
        ? Keep(context, folder.NewName($"{account}.log"), await ReportFolder.Read(context)) : Results.Unauthorized();

    static IResult TooMany => Results.StatusCode(StatusCodes.Status429TooManyRequests);

    IResult Keep(HttpContext context, string name, byte[] report) => !bytes.Spend(context, report.Length) ? TooMany
        : folder.Keep(name, report) ? Results.Ok() : Results.StatusCode(StatusCodes.Status507InsufficientStorage);
}
