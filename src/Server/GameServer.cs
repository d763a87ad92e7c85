using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Veyra.NetModule;
using Veyra.Server.Accounts;
using Veyra.Server.Web;
using Veyra.Server.World;

namespace Veyra.Server;

/// The whole server: accounts, web services, game connections and the city.
public sealed class GameServer : IAsyncDisposable
{
    readonly Database database;
    readonly Listener listener;
    readonly string host;
    readonly Announcer announcer;
    readonly ConcurrentDictionary<Session, bool> sessions = new();
    WebServices web = null!;

    GameServer(ServerOptions options, X509Certificate2? certificate)
    {
        Clock = options.Clock;
        database = new Database(Path.Combine(options.DataFolder, "accounts.db"));
        (Accounts, Roles, Follows, Tickets) = (new AccountStore(database), new RoleStore(database), new FollowStore(database), new Tickets(database, Clock));
        Names = new NameRules(Path.Combine(options.DataFolder, "refused-words.txt"));
        Board = new NoticeBoard(Path.Combine(options.DataFolder, "notices.json"));
        City = new City(database, Roles, Clock);
        announcer = new Announcer(this);
        listener = new Listener(new IPEndPoint(options.Address, options.GamePort), certificate, Welcome, Clock);
        Fingerprint = certificate == null ? null : KnownServers.Fingerprint(certificate);
        host = HostOf(options.Address);
    }

    public string GameAddress => $"{host}:{GamePort}";

    public string WebAddress => $"{(Fingerprint == null ? "http" : "https")}://{host}:{web.Port}";

    public string? Fingerprint { get; }

    internal TimeProvider Clock { get; }

    internal AccountStore Accounts { get; }

    internal RoleStore Roles { get; }

    internal FollowStore Follows { get; }

    internal NameRules Names { get; }

    internal Tickets Tickets { get; }

    internal NoticeBoard Board { get; }

    internal City City { get; }

    /// By account.
    internal ConcurrentDictionary<ulong, Session> Online { get; } = new();

    internal int GamePort => listener.Port;

    internal int ConnectionCount => sessions.Count;

    public static async Task<GameServer> Start(ServerOptions options)
    {
        Directory.CreateDirectory(options.DataFolder);
        var certificate = IPAddress.IsLoopback(options.Address) ? null : ServerCertificate.LoadOrCreate(Path.Combine(options.DataFolder, "certificate.pfx"));
        var server = new GameServer(options, certificate);
        try
        {
            server.web = await WebServices.Start(options, certificate, server);
            return server;
        }
        catch
        {
            await server.DisposeAsync();
            throw;
        }
    }

    /// Until nobody has been here for a while; the first player has as long to come.
    public async Task WaitUntilEmpty()
    {
        const int checks = 24;
        for (var quiet = 0; quiet < checks; quiet = Online.IsEmpty && !IsGameRunning() ? quiet + 1 : 0)
            await Task.Delay(TimeSpan.FromSeconds(5), Clock);
    }

    public async ValueTask DisposeAsync()
    {
        listener.Dispose();
        announcer.End();
        if (web != null)
            await web.DisposeAsync();
        await City.DisposeAsync();
        foreach (var session in sessions.Keys)
            session.Close("The server stops.");
        database.Dispose();
    }

    internal void Forget(Session session, ulong account)
    {
        sessions.TryRemove(session, out _);
        Online.TryRemove(new KeyValuePair<ulong, Session>(account, session));
    }

    void Welcome(Stream stream, EndPoint? remote)
    {
        var session = new Session(stream, remote, this);
        sessions[session] = true;
        session.Start();
    }

    /// Whoever stands at the title has no connection yet.
    static bool IsGameRunning()
    {
        var games = Process.GetProcessesByName("veyra");
        Array.ForEach(games, static game => game.Dispose());
        return games.Length > 0;
    }

    /// Who listens everywhere is reached by the machine's own address.
    static string HostOf(IPAddress address) => address.Equals(IPAddress.Any)
        ? NetworkInterface.GetAllNetworkInterfaces().SelectMany(static card => card.GetIPProperties().UnicastAddresses).Select(static known => known.Address)
            .FirstOrDefault(static own => own.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(own))?.ToString() ?? "127.0.0.1"
        : address.AddressFamily == AddressFamily.InterNetworkV6 ? $"[{address}]" : address.ToString();
}
