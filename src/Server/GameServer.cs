using System.Net;
using System.Security.Cryptography.X509Certificates;
using Veyra.NetModule;
using Veyra.Server.Accounts;
using Veyra.Server.Web;
using Veyra.Server.World;

namespace Veyra.Server;

/// The whole server: accounts, web services, game connections and the city.
public sealed class GameServer : IAsyncDisposable
{
    readonly AccountStore accounts;
    readonly City city;
    readonly Listener listener;
    readonly WebServices web;

    GameServer(ServerOptions options, X509Certificate2? certificate, AccountStore accounts, WebServices web)
    {
        (this.accounts, this.web) = (accounts, web);
        city = new City(accounts, options.Clock);
        listener = new Listener(new IPEndPoint(options.Address, options.GamePort), certificate, (stream, remote) => new Session(stream, remote, accounts, web.Tickets, city, options.Clock).Start());
        web.GamePort = listener.Port;
        Fingerprint = certificate == null ? null : KnownServers.Fingerprint(certificate);
        GameAddress = $"{options.Address}:{listener.Port}";
    }

    public string GameAddress { get; }

    public string WebAddress => web.Address;

    public string? Fingerprint { get; }

    public static async Task<GameServer> Start(ServerOptions options)
    {
        Directory.CreateDirectory(options.DataFolder);
        var certificate = IPAddress.IsLoopback(options.Address) ? null : ServerCertificate.LoadOrCreate(Path.Combine(options.DataFolder, "certificate.pfx"));
        var accounts = new AccountStore(Path.Combine(options.DataFolder, "accounts.db"));
        var web = await WebServices.Start(options, certificate, accounts);
        return new GameServer(options, certificate, accounts, web);
    }

    /// Until nobody has been here for a while; the first player has as long to come.
    public async Task WaitUntilEmpty()
    {
        const int checks = 24;
        for (var quiet = 0; quiet < checks; quiet = Session.OnlineCount == 0 ? quiet + 1 : 0)
            await Task.Delay(TimeSpan.FromSeconds(5));
    }

    public async ValueTask DisposeAsync()
    {
        listener.Dispose();
        await city.DisposeAsync();
        await web.DisposeAsync();
        accounts.Dispose();
    }
}
