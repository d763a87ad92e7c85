using System.Net;
using System.Text.Encodings.Web;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Mvc;

namespace Veyra.Server.Web;

/// <summary>Stores the reports and pictures that players send to the server's owner, who reads them by hand.</summary>
sealed class Feedback(GameServer server, ReportFolder folder)
{
    /// <summary>Maximum size of a report in bytes.</summary>
    const int LongestReport = 256 << 10;

    /// <summary>Maximum size of a picture in bytes.</summary>
    const int LargestPicture = 8 << 20;

    /// <summary>Reports that one account may send in a day.</summary>
    const int MostReports = 10;

    /// <summary>Pictures that one account may send in a day.</summary>
    const int MostPictures = FeedbackLimits.Pictures * MostReports;

    /// <summary>Reports that one address may send in a day. Several accounts can share an address.</summary>
    const int MostReportsOfHouse = 5 * MostReports;

    /// <summary>Bytes that one address may send in a day.</summary>
    const int MostBytesOfHouse = 400 << 20;

    const double Day = 24 * 3600;

    static readonly JsonSerializerOptions readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, WriteIndented = true };

    static readonly (string Kind, byte[] Begin)[] pictures =
    [
        ("png", [0x89, (byte)'P', (byte)'N', (byte)'G']), ("jpg", [0xFF, 0xD8, 0xFF]), ("gif", [.. "GIF8"u8]), ("webp", [.. "RIFF"u8]),
        ("bmp", [.. "BM"u8]),
    ];

    readonly Budgets<ulong> reports = new(server.Clock, MostReports / Day, Day), uploads = new(server.Clock, MostPictures / Day, Day);
    readonly Budgets<IPAddress> reportsOfHouse = new(server.Clock, MostReportsOfHouse / Day, Day),
        bytesOfHouse = new(server.Clock, MostBytesOfHouse / Day, Day);

    sealed record Report(long Type, string? Content, string? Phone, long QQ, string?[]? Medias, string? Device, string? Version,
        string? NetworkType, string?[]? Log);

    internal void Offer(WebApplication app)
    {
        app.MapPost("/platform/feedback/", (Delegate)KeepReport).WithMetadata(new RequestSizeLimitAttribute(LongestReport));
        app.MapPost("/platform/feedback/upload", (Delegate)KeepPicture).WithMetadata(new RequestSizeLimitAttribute(LargestPicture));
    }

    static IResult TooMany => Results.StatusCode(StatusCodes.Status429TooManyRequests);

    /// <summary>Stores a report. The account and address are added by the server, not taken from the report.</summary>
    async Task<IResult> KeepReport(HttpContext context)
    {
        if (server.Tickets.FindSender(context) is not { } account)
            return Results.Unauthorized();
        Report? report;
        try
        {
            report = JsonSerializer.Deserialize<Report>(await ReportFolder.Read(context));
        }
        catch (JsonException)
        {
            return Results.BadRequest();
        }
        if (string.IsNullOrWhiteSpace(report?.Content))
            return Results.BadRequest();
        if (!reports.Spend(account, 1) || !reportsOfHouse.Spend(context, 1))
            return TooMany;
        var text = JsonSerializer.SerializeToUtf8Bytes(new
        {
            Account = account, Ip = $"{context.Connection.RemoteIpAddress}", report.Type, report.Content, report.Phone, report.QQ,
            Medias = report.Medias?.Where(name => name?.Contains($".{account}.") == true),
            report.Device, report.Version, report.NetworkType,
            report.Log,
        }, readable);
        if (!bytesOfHouse.Spend(context, text.Length))
            return TooMany;
        return folder.Keep(folder.NewName($"{account}.json"), text) ? Results.Ok() : Full;
    }

    /// <summary>Stores an upload that begins like a picture, under a name that the server chooses.</summary>
    async Task<IResult> KeepPicture(HttpContext context)
    {
        if (server.Tickets.FindSender(context) is not { } account)
            return Results.Unauthorized();
        if (!uploads.Spend(account, 1))
            return TooMany;
        var picture = await ReportFolder.Read(context);
        if (Array.Find(pictures, kind => picture.AsSpan().StartsWith(kind.Begin)).Kind is not { } kind)
            return Results.Json(new { code = 1, msg = "The uploaded file isn't a picture." });
        if (!bytesOfHouse.Spend(context, picture.Length))
            return TooMany;
        var name = folder.NewName($"{account}.{kind}");
        return folder.Keep(name, picture) ? Results.Json(new { code = 0, msg = "", data = new { path = name } }) : Full;
    }

    static IResult Full => Results.StatusCode(StatusCodes.Status507InsufficientStorage);
}
