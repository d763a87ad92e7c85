/*
 * Puts the server under pressure from connections that never log in, and checks that they are
 * dropped while players stay connected. One test runs the server as a separate process with few
 * file handles; the others run it within the test, on a clock that is turned by hand. Bare
 * TcpClients play the strangers and send the prepared ping bytes, while Player is used where
 * answers or a login are needed. Waits that use the soon limit run in real time, whatever the
 * turned clock shows.
 */
using System.Net.Sockets;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Many connections without a login. Players, and those who want to log in, must not notice.</summary>
public sealed class CrowdTests : IDisposable
{
    /// <summary>
    /// One whole message of 16 bytes to the gateway, ready to be sent by a client that knows
    /// nothing of the protocol.
    /// </summary>
    static readonly byte[] ping = [0, 0, 0, 0, 1, (byte)ModuleCmd.Gateway, 2, 0, 1, 0, 0, 0, 0, 0, 0, 0];

    /// <summary>
    /// Time within which the server must close a connection that it refuses. It is shorter than the ten seconds after which silent
    /// connections are closed anyway.
    /// </summary>
    static readonly TimeSpan soon = TimeSpan.FromSeconds(5);

    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task A_player_can_log_in_when_strangers_use_up_all_connections()
    {
        // The limit on open files holds for a whole process, so the server needs one of its own.
        // With 450 strangers against 400 handles, it can't keep them all.
        using var server = new ServerProcess(folder, limits: "ulimit -n 400");
        var (web, game) = await server.Addresses();
        var strangers = new List<TcpClient>();
        for (var i = 0; i < 450; i++)
        {
            strangers.Add(Connect(game));
            // Everyone sends again after each new connection, so none of them can be dropped
            // merely for being silent.
            foreach (var stranger in strangers)
                TrySend(stranger, ping);
        }
        using var ada = await Player.Login(web, "ada");
        await ada.EnterCity(await ada.Create("Ada"));
        await ada.Wait(static _ => true);
        Assert.True(server.Lives);
        // Only now are the strangers let go, so they were still pressing while Ada logged in and
        // played.
        strangers.ForEach(static stranger => stranger.Dispose());
    }

    /// <summary>Several players of one household share an address.</summary>
    [Fact]
    public async Task The_oldest_connection_without_a_login_is_closed_first()
    {
        // Ada, Bo, first and second fill the four places, so third pushes out first. Cy then
        // pushes out second, and Di pushes out third. When fifth arrives, all four places belong
        // to players, and it is closed itself.
        await using var server = await Start(new ServerOptions(folder) { MostOfOneAddress = 4, MostStrangersOfOneAddress = 2 });
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        using var first = Connect(server.GameAddress);
        // The server must have counted first before the next one connects, or it would not be
        // certain which is the oldest.
        Assert.True(SpinWait.SpinUntil(() => server.ConnectionCount == 3, TimeSpan.FromSeconds(60)));
        using var second = Connect(server.GameAddress);
        using var third = Connect(server.GameAddress);
        await Closed(first);
        using var cy = await Player.Login(server, "cy");
        await Closed(second);
        using var di = await Player.Login(server, "di");
        await Closed(third);
        using var fifth = Connect(server.GameAddress);
        await Closed(fifth);
        foreach (var player in new[] { ada, bo, cy, di })
            await player.Ask(GatewayCmd.PingToGateway, new Ping());
    }

    [Fact]
    public async Task Pings_do_not_replace_a_login()
    {
        await using var server = await Start(new ServerOptions(folder));
        using var stranger = new Player();
        await stranger.Open(server.GameAddress);
        // Two turns of six seconds make twelve, more than the ten allowed, though no silence lasts
        // longer than six. If a ping renewed the time limit, the connection would stay open.
        for (var i = 0; i < 2; i++)
        {
            await stranger.Ask(GatewayCmd.PingToGateway, new Ping());
            clock.Turn(TimeSpan.FromSeconds(6));
        }
        await stranger.Closed.WaitAsync(soon);
    }

    [Fact]
    public async Task Repeated_wrong_tokens_close_the_connection()
    {
        await using var server = await Start(new ServerOptions(folder));
        using var thief = new Player();
        await thief.Open(server.GameAddress);
        for (var i = 0; i < 3; i++)
            thief.Tell(GatewayCmd.AuthenticateUser, new AuthenticateUserReq { UserId = 1, Token = $"{i}" });
        await thief.Closed.WaitAsync(soon);
    }

    [Fact]
    public async Task Clients_that_never_read_use_little_memory()
    {
        const int each = 40_000;
        // The limit for strangers is above the 60 used here, so they are closed for not reading
        // and not for their number.
        await using var server = await Start(new ServerOptions(folder) { MostStrangersOfOneAddress = 100 });
        var before = GC.GetTotalMemory(forceFullCollection: true);
        // 40,000 pings of 16 bytes are 640,000 bytes for each client, or 38.4 million for all 60.
        // Answers kept for them would far exceed the 20 MiB allowed below.
        var many = Enumerable.Repeat(ping, each).SelectMany(static bytes => bytes).ToArray();
        var strangers = Enumerable.Range(0, 60).Select(_ => Connect(server.GameAddress)).ToArray();
        // A send blocks when the buffers are full, so each one runs on its own task.
        await Task.WhenAll(strangers.Select(stranger => Task.Run(() => TrySend(stranger, many))));
        Assert.True(SpinWait.SpinUntil(() => server.ConnectionCount == 0, TimeSpan.FromSeconds(5)),
            $"{server.ConnectionCount} connections are still open.");
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 20 << 20);
        Array.ForEach(strangers, static stranger => stranger.Dispose());
    }

    [Fact]
    public async Task A_session_closed_during_the_login_does_not_stay_online()
    {
        await using var server = await Start(new ServerOptions(folder));
        using var ada = await Player.Login(server, "ada");
        // Ada's own session must be gone first, so that an entry found at the end can only come
        // from the late login.
        ada.Dispose();
        Assert.True(SpinWait.SpinUntil(() => server.Online.IsEmpty, TimeSpan.FromSeconds(60)));
        var session = new Session(Stream.Null, null, server);
        session.Close("The line is cut.");
        Assert.True(SpinWait.SpinUntil(() => session.HasEnded, TimeSpan.FromSeconds(60)));
        // The answer to the login arrives after the session has been closed.
        var login = new AuthenticateUserReq { UserId = ada.Account, Token = ada.Token }.Marshal();
        ((IConnectionOwner)session).Received(null!, new MessageHeader(login.Length, MessageKind.Request, (byte)ModuleCmd.Gateway, 1, 99),
            login);
        Assert.Empty(server.Online);
    }

    Task<GameServer> Start(ServerOptions options) => GameServer.Start(options with { GamePort = 0, WebPort = 0, Clock = clock });

    /// <summary>
    /// Takes the port from the end of the address and always dials the loopback. The small receive
    /// buffer makes unread answers pile up on the server's side early.
    /// </summary>
    static TcpClient Connect(string address) => new("127.0.0.1", int.Parse(address.Split(':')[^1])) { ReceiveBufferSize = 4096 };

    /// <summary>Sends until the server closes the connection.</summary>
    static void TrySend(TcpClient stranger, byte[] bytes)
    {
        try
        {
            stranger.Client.Send(bytes);
        }
        catch (SocketException)
        {
        }
    }

    /// <summary>
    /// A read of 0 bytes is an orderly end, and an IOException is a broken connection; both count
    /// as closed. Data that arrives, or no end within the time limit, fails the test.
    /// </summary>
    static async Task Closed(TcpClient client)
    {
        try
        {
            Assert.Equal(0, await client.GetStream().ReadAsync(new byte[1]).AsTask().WaitAsync(soon));
        }
        catch (IOException)
        {
        }
    }
}
