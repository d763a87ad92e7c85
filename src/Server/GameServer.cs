using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Net;
using System.Security.Cryptography.X509Certificates;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using Veyra.Server.Web;
using Veyra.Server.World;

namespace Veyra.Server;

/// <summary>The complete server: accounts, web services, game connections and the city.</summary>
public sealed class GameServer : IAsyncDisposable
{
    readonly Listener listener;
    readonly Visitors visitors;
    readonly FileStream gate;
    readonly string host;
    readonly Announcer announcer;
    readonly ConcurrentDictionary<Session, bool> sessions = new();
    WebServices web = null!;

    GameServer(ServerOptions options, X509Certificate2? certificate, FileStream gate)
    {
        this.gate = gate;
        Clock = options.Clock;
        TakesCommands = options.TakesCommands;
        DataFolder = options.DataFolder;
        Database = new Database(Path.Combine(options.DataFolder, "accounts.db"));
        Accounts = new AccountStore(Database);
        Roles = new RoleStore(Database);
        Tickets = new Tickets(Database, Clock);
        Names = new NameRules(Path.Combine(options.DataFolder, "refused-words.txt"));
        Tables = new Tables(options.PackageFolder);
        Board = new(Path.Combine(options.DataFolder, "notices.json"), new());
        Universe = new Universe(this, options.Seed);
        Features = new Features(this);
        visitors = new Visitors(options.MostConnections, options.MostOfOneAddress, options.MostStrangersOfOneAddress);
        listener = Listen(new IPEndPoint(options.Address, options.GamePort), certificate);
        announcer = new Announcer(this);
        if (Runs = options.Runs)
            Universe.Start();
        Fingerprint = certificate == null ? null : KnownServers.Fingerprint(certificate);
        host = HostOf(options.Address);
    }

    public string GameAddress => $"{host}:{GamePort}";

    public string WebAddress => $"{(Fingerprint == null ? "http" : "https")}://{host}:{web.Port}";

    public string? Fingerprint { get; }

    internal TimeProvider Clock { get; }

    internal bool TakesCommands { get; }

    /// <summary>True if the server runs the city's frames by itself. Tests can turn that off and run each frame themselves.</summary>
    internal bool Runs { get; }

    internal string DataFolder { get; }

    internal Database Database { get; }

    internal AccountStore Accounts { get; }

    internal RoleStore Roles { get; }

    internal NameRules Names { get; }

    internal Tickets Tickets { get; }

    internal OwnersFile<Notices> Board { get; }

    internal Tables Tables { get; }

    internal Universe Universe { get; }

    internal Features Features { get; }

    /// <summary>Sessions of players who have logged in, by account.</summary>
    internal ConcurrentDictionary<ulong, Session> Online { get; } = new();

    internal int GamePort => listener.Port;

    internal int ConnectionCount => sessions.Count;

    public static async Task<GameServer> Start(ServerOptions options)
    {
        OwnFolder.Make(options.DataFolder);
        // Throws if another server uses the folder: each would overwrite the other's data.
        var gate = new FileStream(Path.Combine(options.DataFolder, "in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        GameServer? server = null;
        try
        {
            var file = Path.Combine(options.DataFolder, "certificate.pfx");
            var certificate = IPAddress.IsLoopback(options.Address) ? null : ServerCertificate.LoadOrCreate(file);
            server = new GameServer(options, certificate, gate);
            server.web = await WebServices.Start(options, certificate, server);
            return server;
        }
        catch
        {
            if (server != null)
                await server.DisposeAsync();
            gate.Dispose();
            throw;
        }
    }

    /// <summary>Waits until nobody has been online for two minutes. The first player has as long to join.</summary>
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
        await Universe.DisposeAsync();
        foreach (var session in sessions.Keys)
            session.Close("The server stops.");
        Database.Dispose();
        gate.Dispose();
    }

    /// <summary>Stops counting a connection among those that haven't logged in.</summary>
    internal void Know(EndPoint? who) => visitors.Know(who);

    internal void Forget(Session session)
    {
        sessions.TryRemove(session, out _);
        Online.TryRemove(new KeyValuePair<ulong, Session>(session.Account, session));
    }

    Listener Listen(IPEndPoint place, X509Certificate2? certificate)
    {
        try
        {
            return new Listener(place, certificate, Welcome, Clock, visitors);
        }
        catch (SocketException fault)
        {
            throw new IOException($"The server can't listen on {place}: {fault.Message}", fault);
        }
    }

    void Welcome(Stream stream, EndPoint? remote)
    {
        var session = new Session(stream, remote, this);
        sessions[session] = true;
        session.Start();
    }

    /// <summary>
    /// Tells whether a client runs on this machine. It looks for the process, because a client at the title screen has no connection yet.
    /// </summary>
    static bool IsGameRunning()
    {
        var games = Process.GetProcessesByName("veyra");
        Array.ForEach(games, static game => game.Dispose());
        return games.Length > 0;
    }

    /// <summary>Returns the host name for clients. A server that listens on all addresses is reached by the machine's own one.</summary>
    static string HostOf(IPAddress address) => address.Equals(IPAddress.Any)
        ? NetworkInterface.GetAllNetworkInterfaces()
            .SelectMany(static card => card.GetIPProperties().UnicastAddresses)
            .Select(static known => known.Address)
            .FirstOrDefault(static own => own.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(own))?.ToString()
            ?? "127.0.0.1"
        : address.AddressFamily == AddressFamily.InterNetworkV6 ? $"[{address}]" : address.ToString();
}
