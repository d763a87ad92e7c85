using System.Net;
using System.Text.Encodings.Web;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Mvc;

namespace Veyra.Server.Web;

/// What players write to the server's owner, and their pictures: for a person to look at, nothing else reads them.
sealed class Feedback(GameServer server, ReportFolder folder)
{
    /// In bytes.
    const int LongestReport = 256 << 10, LargestPicture = 8 << 20;

    /// Of one account, in a day.
    const int MostReports = 10, MostPictures = 6 * MostReports;

    /// Of one address, which may have many accounts.
    const int MostReportsOfHouse = 5 * MostReports, MostBytesOfHouse = 400 << 20;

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

    /// Who writes, and from where, the server knows itself.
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

    /// Only what begins like a picture; its name is ours.
    async Task<IResult> KeepPicture(HttpContext context)
    {
        if (server.Tickets.FindSender(context) is not { } account)
            return Results.Unauthorized();
        if (!uploads.Spend(account, 1))
            return TooMany;
        var picture = await ReportFolder.Read(context);
        if (Array.Find(pictures, kind => picture.AsSpan().StartsWith(kind.Begin)).Kind is not { } kind)
            return Results.Json(new { code = 1, msg = "This is no picture." });
        if (!bytesOfHouse.Spend(context, picture.Length))
            return TooMany;
        var name = folder.NewName($"{account}.{kind}");
        return folder.Keep(name, picture) ? Results.Json(new { code = 0, msg = "", data = new { path = name } }) : Full;
    }

    static IResult Full => Results.StatusCode(StatusCodes.Status507InsufficientStorage);
}
