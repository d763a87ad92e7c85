using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

namespace Veyra.Server.Web;

/// Version, login, notices and the files of the game, over HTTP.
sealed class WebServices : IAsyncDisposable
{
    const int Maintenance = 2001, Refused = 4001;
    const int LongestText = 256;

    /// Keeps the names as the client reads them.
    static readonly JsonSerializerOptions asWritten = new();

    readonly WebApplication app;
    readonly GameServer server;
    readonly string packages;

    WebServices(WebApplication app, GameServer server, ServerOptions options)
    {
        (this.app, this.server, packages) = (app, server, options.PackageFolder);
        app.MapPost("/platform/android/version", Version);
        app.MapPost("/taptap_login", Login);
        app.MapPost("/re_login", Return);
        app.MapPost("/platform/notice", Notice);
        app.MapPost("/notice", () => server.Board.Now.Marquee);
        app.MapGet("/win/{appVersion}/{file}", Asset);
        foreach (var page in new[] { "user_agreement.html", "privacy_policy.html" })
            app.MapGet($"/{page}", () => Results.Stream(typeof(WebServices).Assembly.GetManifestResourceStream(page)!, "text/html"));
    }

    internal int Port { get; private set; }

    internal static async Task<WebServices> Start(ServerOptions options, X509Certificate2? certificate, GameServer server)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel =>
        {
            kestrel.Limits.MaxRequestBodySize = 16 << 10;
            kestrel.Listen(options.Address, options.WebPort, listen =>
            {
                if (certificate != null)
                    listen.UseHttps(certificate);
            });
        });
        var services = new WebServices(builder.Build(), server, options);
        await services.app.StartAsync();
        services.Port = new Uri(services.app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First()).Port;
        return services;
    }

    public ValueTask DisposeAsync() => app.DisposeAsync();

    IResult Version(int vcode)
    {
        var notices = server.Board.Now;
        return Results.Json(new
        {
            latest_version = notices.LatestVersion, latest_version_code = $"{notices.LatestVersionCode}", is_force_update = vcode < notices.OldestVersionCode,
            create_time = 0, close_hot_update = notices.ClosesDownloads,
        }, asWritten);
    }

    IResult Notice()
    {
        var (text, closed) = (server.Board.Now.Announcement, server.Board.Now.Closed);
        return Results.Json(new { Title = "", Content = text, Close = text == "", CloseNotice = new { game_close = closed != "", msg = closed } }, asWritten);
    }

    IResult Login(StoreLogin login, HttpContext context)
    {
        if (!IsText(login.unionid) || !IsText(login.mac_key))
            return Refuse("The login lacks an account or a key.");
        return server.Accounts.Login(login.unionid!, $"{login.kid}:{login.mac_key}") is { } account ? Welcome(account, context) : Refuse("这个账号属于别人 This account belongs to somebody else.");
    }

    IResult Return(ReturningLogin login, HttpContext context) =>
        IsText(login.access_token) && server.Accounts.HasAccessToken(login.user_id, login.access_token!)
            ? Welcome(login.user_id, context, login.access_token) : Refuse("登录已过期，请重新登录 The login has expired. Log in again.");

    IResult Welcome(ulong account, HttpContext context, string? spentToken = null)
    {
        if (server.Board.Now.Closed is { Length: > 0 } why)
            return Refuse(why, Maintenance);
        var role = server.Roles.Current(account);
        // The way on which he came is open to him.
        var host = context.Connection.LocalIpAddress is { } address && !IPAddress.IsLoopback(address) ? context.Request.Host.Host : "127.0.0.1";
        var reply = new LoginReply(0, "", account, role?.Name ?? "", role?.Name ?? "", server.Tickets.Issue(account), $"{host}:{server.GamePort}", (ulong)(role?.Gender ?? 0), server.Accounts.RenewAccessToken(account, spentToken));
        return Results.Json(reply, asWritten);
    }

    /// Versions, manifests and bundles lie beside each other, as the builder packs them.
    IResult Asset(string appVersion, string file)
    {
        var path = Path.Combine(packages, file);
        return file.All(static c => char.IsAsciiLetterOrDigit(c) || c is '.' or '_' or '-') && File.Exists(path) ? Results.File(path) : Results.NotFound();
    }

    static IResult Refuse(string why, int code = Refused) => Results.Json(new LoginReply(code, why), asWritten);

    static bool IsText(string? text) => text is { Length: > 0 and <= LongestText };
}
