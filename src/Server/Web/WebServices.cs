using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Veyra.Protocol;

namespace Veyra.Server.Web;

/// <summary>Offers version, login, notices and the files of the game over HTTP.</summary>
sealed class WebServices : IAsyncDisposable
{
    /// <summary>Code for a refused request without a number of its own.</summary>
    const int Refused = 4001;

    /// <summary>The store's code for an account that may play.</summary>
    const int MayPlay = 500;

    /// <summary>Maximum length of a text in a login.</summary>
    const int LongestText = 256;

    /// <summary>Default options, which keep the names of the fields as they are written.</summary>
    static readonly JsonSerializerOptions asWritten = new();

    readonly WebApplication app;
    readonly GameServer server;
    readonly string packages;
    readonly OwnersFile<Dictionary<ulong, int>> verdicts;
    readonly int? mostNewAccounts;
    readonly Budgets<IPAddress> newAccounts;

    WebServices(WebApplication app, GameServer server, ServerOptions options)
    {
        this.app = app;
        this.server = server;
        packages = options.PackageFolder;
        verdicts = new(Path.Combine(options.DataFolder, "verdicts.json"), []);
        const double hour = 3600;
        mostNewAccounts = options.MostNewAccounts;
        newAccounts = new(server.Clock, (mostNewAccounts ?? 30) / hour, hour);
        app.Use(Guard);
        app.MapPost("/platform/android/version", Version);
        app.MapPost("/taptap_login", Login);
        app.MapPost("/re_login", Return);
        app.MapPost("/platform/notice", Notice);
        app.MapPost("/notice", NoticeInPlay);
        app.MapPost("/store/compliance", Judge);
        app.MapGet("/win/{appVersion}/{file}", Asset);
        new Reports(server, new(server.Clock, Path.Combine(options.DataFolder, "reports"))).Offer(app);
        var feedback = new ReportFolder(server.Clock, Path.Combine(options.DataFolder, "feedback")) { Room = 4L << 30, KeepsOld = true };
        new Feedback(server, feedback).Offer(app);
        foreach (var language in new[] { "zh-CN", "zh-TW", "en-US" })
            foreach (var page in new[] { "user_agreement.html", "privacy_policy.html" })
                app.MapGet($"/{language}/{page}",
                    () => Results.Stream(typeof(WebServices).Assembly.GetManifestResourceStream($"{language}/{page}")!, "text/html"));
    }

    internal int Port { get; private set; }

    internal static async Task<WebServices> Start(ServerOptions options, X509Certificate2? certificate, GameServer server)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        // Only a quarter of the connections may belong to these services, since each of them may also have a file open.
        var visitors = new Visitors(options.MostConnections / 4, options.MostOfOneAddress);
        builder.WebHost.UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel =>
        {
            kestrel.Limits.MaxRequestBodySize = 16 << 10;
            kestrel.Listen(options.Address, options.WebPort, listen =>
            {
                listen.Use(next => connection => Admit(visitors, connection, next));
                if (certificate != null)
                    listen.UseHttps(certificate);
            });
        });
        var services = new WebServices(builder.Build(), server, options);
        await services.app.StartAsync();
        var places = services.app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!;
        services.Port = new Uri(places.Addresses.First()).Port;
        return services;
    }

    public ValueTask DisposeAsync() => app.DisposeAsync();

    static async Task Admit(Visitors visitors, ConnectionContext connection, ConnectionDelegate next)
    {
        if (connection.RemoteEndPoint is not IPEndPoint from || visitors.Admit(from, connection.Abort) is not { } visitor)
            return;
        try
        {
            await next(connection);
        }
        finally
        {
            visitors.Forget(visitor);
        }
    }

    /// <summary>Sends refusals to the client, and logs all other exceptions.</summary>
    static async Task Guard(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (RefusedException refusal) when (!context.Response.HasStarted)
        {
            await Refuse(refusal.Message, refusal.Number == Refusal.None ? Refused : (int)refusal.Number).ExecuteAsync(context);
        }
        catch (Exception exception) when (exception is not BadHttpRequestException && !context.RequestAborted.IsCancellationRequested)
        {
            Log.Exception(exception, $"The web request {context.Request.Path} has failed");
            throw;
        }
    }

    IResult Version(int vcode)
    {
        var notices = server.Board.Now;
        return Results.Json(new
        {
            latest_version = notices.LatestVersion, latest_version_code = $"{notices.LatestVersionCode}",
            is_force_update = vcode < notices.OldestVersionCode, create_time = 0, close_hot_update = notices.ClosesDownloads,
        }, asWritten);
    }

    IResult Notice()
    {
        var text = server.Board.Now.Announcement;
        var closed = server.Board.Now.Closed;
        var reason = new { game_close = closed != "", msg = closed };
        return Results.Json(new { Title = "", Content = text, Close = text == "", CloseNotice = reason }, asWritten);
    }

    IResult NoticeInPlay()
    {
        var now = server.Board.Now;
        var (english, chinese, traditional) = (Find("en-US"), Find("zh-CN"), Find("zh-TW"));
        return Results.Json(new
        {
            englishtitle = english.Title, englishcontent = english.Content, chinesetitle = chinese.Title, chinesecontent = chinese.Content,
            traditionalchinesetitle = traditional.Title, traditionalchinesecontent = traditional.Content,
            marquee = now.Marquee,
        }, asWritten);

        News Find(string language) => now.News.GetValueOrDefault(language) ?? new News("", "");
    }

    /// <summary>
    /// Answers in place of the store: every account may play, unless the server's owner has listed another code for it in verdicts.json.
    /// </summary>
    IResult Judge(HttpContext context) => server.Tickets.FindSender(context) is { } account
        ? Results.Json(new { code = verdicts.Now.GetValueOrDefault(account, MayPlay) }) : Results.Unauthorized();

    IResult Login(StoreLogin login, HttpContext context)
    {
        if (!IsText(login.unionid) || !IsText(login.mac_key))
            return Refuse("The login lacks an account or a key.");
        return server.Accounts.Login(login.unionid!, $"{login.kid}:{login.mac_key}", () => MayBeNew(context)) is { } account
            ? Welcome(account, context) : Refuse("The account has another key.", (int)Refusal.OthersAccount);
    }

    /// <summary>
    /// Tells whether this address may create another account. Unless a limit is set, this machine has none, since tests create hundreds.
    /// </summary>
    bool MayBeNew(HttpContext context) => mostNewAccounts == null && context.Connection.RemoteIpAddress is { } address
        && IPAddress.IsLoopback(address) || newAccounts.Spend(context, 1);

    IResult Return(ReturningLogin login, HttpContext context) =>
        IsText(login.access_token) && server.Accounts.HasAccessToken(login.user_id, login.access_token!)
            ? Welcome(login.user_id, context, login.access_token) : Refuse("The login has expired.", (int)Refusal.LoginExpired);

    IResult Welcome(ulong account, HttpContext context, string? spentToken = null)
    {
        if (server.Board.Now.Closed is { Length: > 0 } why)
            return Refuse(why, LoginCodes.Maintenance);
        // An account that was just disconnected for sending too many messages has to wait. This is checked first, so that a refused login
        // writes nothing to the database.
        if (server.Features.Get<World.Login>().IsResting(account))
            return Refuse("He was cut off a moment ago.", (int)Refusal.TooOften);
        var role = server.Roles.Current(account);
        // Clients reach the game port by the same host name as this service.
        var isNear = context.Connection.LocalIpAddress is not { } address || IPAddress.IsLoopback(address);
        var host = isNear ? "127.0.0.1" : context.Request.Host.Host;
        var name = role?.Name ?? "";
        var reply = new LoginReply(0, "", account, name, name, server.Tickets.Issue(account), $"{host}:{server.GamePort}",
            (ulong)(role?.Gender ?? 0), server.Accounts.RenewAccessToken(account, spentToken));
        return Results.Json(reply, asWritten);
    }

    /// <summary>Serves versions, manifests and bundles, which the builder packs into one folder.</summary>
    IResult Asset(string appVersion, string file)
    {
        var path = Path.Combine(packages, file);
        var isName = file.All(static c => char.IsAsciiLetterOrDigit(c) || c is '.' or '_' or '-');
        return isName && File.Exists(path) ? Results.File(path) : Results.NotFound();
    }

    static IResult Refuse(string why, int code = Refused) => Results.Json(new LoginReply(code, why), asWritten);

    static bool IsText(string? text) => text is { Length: > 0 and <= LongestText };
}
