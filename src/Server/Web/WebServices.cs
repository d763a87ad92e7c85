using System.Net;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Veyra.Server.Accounts;

namespace Veyra.Server.Web;

/// Version, login and notices, over HTTP.
sealed class WebServices : IAsyncDisposable
{
    const int Refused = 4001;
    const int LongestText = 256;

    readonly WebApplication app;
    readonly AccountStore accounts;

    WebServices(WebApplication app, AccountStore accounts, TimeProvider clock)
    {
        (this.app, this.accounts, Tickets) = (app, accounts, new Tickets(clock));
        app.MapPost("/platform/android/version", Version);
        app.MapPost("/taptap_login", Login);
        app.MapPost("/re_login", Return);
        app.MapPost("/platform/notice", static () => Results.Json(new { Title = "", Content = "", Close = true, CloseNotice = new { game_close = false, msg = "" } }, options: AsWritten));
        app.MapPost("/notice", static () => "");
    }

    static readonly System.Text.Json.JsonSerializerOptions AsWritten = new();

    internal Tickets Tickets { get; }

    internal int GamePort { get; set; }

    internal string Address { get; private set; } = "";

    internal static async Task<WebServices> Start(ServerOptions options, X509Certificate2? certificate, AccountStore accounts)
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
        var services = new WebServices(builder.Build(), accounts, options.Clock);
        await services.app.StartAsync();
        services.Address = services.app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        return services;
    }

    public ValueTask DisposeAsync() => app.DisposeAsync();

    /// This server is always as new as the client beside it.
    static IResult Version(string? vcode) => Results.Json(new
    {
        latest_version = "1.0.0", latest_version_code = int.TryParse(vcode, out var code) && code > 0 ? $"{code}" : "1",
        is_force_update = false, create_time = 0, close_hot_update = true,
    }, options: AsWritten);

    IResult Login(StoreLogin login, HttpContext context)
    {
        if (!IsText(login.unionid) || !IsText(login.mac_key))
            return Refuse("The login lacks an account or a key.");
        return accounts.Login(login.unionid!, $"{login.kid}:{login.mac_key}") is { } account ? Welcome(account, context) : Refuse("This account belongs to somebody else.");
    }

    IResult Return(ReturningLogin login, HttpContext context) =>
        IsText(login.access_token) && accounts.HasAccessToken(login.user_id, login.access_token!) ? Welcome(login.user_id, context) : Refuse("The login has expired. Log in again.");

    IResult Welcome(ulong account, HttpContext context)
    {
        var name = accounts.RolesOf(account).LastOrDefault()?.Name ?? "";
        // The way on which he came is open to him.
        var host = context.Connection.LocalIpAddress is { } address && !IPAddress.IsLoopback(address) ? context.Request.Host.Host : "127.0.0.1";
        return Results.Json(new LoginReply(0, "", account, name, name, Tickets.Issue(account), $"{host}:{GamePort}", 0, accounts.RenewAccessToken(account)), options: AsWritten);
    }

    static IResult Refuse(string why) => Results.Json(new LoginReply(Refused, why), options: AsWritten);

    static bool IsText(string? text) => text is { Length: > 0 and <= LongestText };
}
