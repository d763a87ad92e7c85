/*
 * Tests connections over real sockets between a listener and a client in the same process. The
 * listener's callback starts a Connection for each caller and puts it in the accepted channel,
 * while each side reports messages and closures as text to its Owner, where the tests await them
 * one by one. Some tests dial properly through Connect; others open a bare TcpClient to send
 * broken data or to stay silent. Time limits hang on the Clock, so no test has to wait for them.
 */
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Net;
using System.Threading.Channels;
using Veyra.Protocol;

namespace ProtocolTests;

public class ConnectionTests : IDisposable
{
    /// <summary>A clock whose timers ring when a test says so.</summary>
    sealed class Clock : TimeProvider
    {
        /// <summary>
        /// Timers are only ever added, and disposing one does nothing, so Ring reaches every timer
        /// created so far.
        /// </summary>
        readonly List<Timer> timers = [];

        public void Ring() => timers.ForEach(timer => timer.Ring());

        /// <summary>
        /// Due time, period and state are dropped. The callback is given null when it rings, so
        /// code timed by this clock can't rely on its state.
        /// </summary>
        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
        {
            timers.Add(new Timer(callback));
            return timers[^1];
        }

        sealed class Timer(TimerCallback callback) : ITimer
        {
            public void Ring() => callback(null);

            public bool Change(TimeSpan dueTime, TimeSpan period) => true;

            public void Dispose() { }

            public ValueTask DisposeAsync() => default;
        }
    }

    /// <summary>Records messages and closures.</summary>
    sealed class Owner : IConnectionOwner
    {
        /// <summary>
        /// Without a bound, TryWrite doesn't have to wait for a test to read, and the news keeps
        /// the order in which it was written.
        /// </summary>
        readonly Channel<string> news = System.Threading.Channels.Channel.CreateUnbounded<string>();

        /// <summary>
        /// The body is a span that can't be kept after the call, so only its length goes into the
        /// text, as in "Request 3/160 #2 998".
        /// </summary>
        public void Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body) =>
            news.Writer.TryWrite($"{header.Kind} {header.Module}/{header.Command} #{header.CallbackId} {body.Length}");

        public void Closed(Connection connection, string reason) => news.Writer.TryWrite($"closed: {reason}");

        /// <summary>
        /// After 20 s without news this throws, so a missing message fails the test instead of
        /// hanging it.
        /// </summary>
        public async Task<string> Next() => await news.Reader.ReadAsync(new CancellationTokenSource(20_000).Token);
    }

    /// <summary>
    /// The test framework creates the class anew for each test, so each has its own folder,
    /// certificate, list of known servers and port.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("veyra-tests").FullName;
    readonly Clock clock = new();
    readonly Owner server = new();
    readonly Owner client = new();
    readonly Channel<Connection> accepted = System.Threading.Channels.Channel.CreateUnbounded<Connection>();
    readonly Listener listener;

    /// <summary>
    /// The field initializers have run by now, which Listen needs for the folder and its callback
    /// for the clock, server and channel. Listening on any address lets a test also come in by the
    /// machine's own one.
    /// </summary>
    public ConnectionTests() => listener = Listen(IPAddress.Any);

    public void Dispose()
    {
        listener.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Port 0 lets the system pick a free port, which Connect then reads from the listener.
    /// </summary>
    Listener Listen(IPAddress address) => new(
        new IPEndPoint(address, 0), ServerCertificate.LoadOrCreate(Path.Combine(folder, "server.pfx")), (stream, remote) =>
        {
            var connection = new Connection(stream, remote, server, longestBody: 100_000);
            // The limit is set before the start and the connection is announced last, so whoever
            // takes it from the channel finds its timer already in the clock.
            connection.LimitSilence(TimeSpan.FromSeconds(5), clock);
            connection.Start();
            accepted.Writer.TryWrite(connection);
        });

    async Task<Connection> Connect(string host = "127.0.0.1")
    {
        var connection = await Dialer.Connect($"{host}:{listener.Port}", new KnownServers(Path.Combine(folder, "known")), client);
        connection.Start();
        return connection;
    }

    [Fact]
    public async Task Messages_arrive_whole_and_in_order()
    {
        var client = await Connect();
        // The longest body is 199 * 499 = 99,301 bytes, just below the 100,000 that the server
        // accepts. More rounds or larger steps would cross that limit.
        for (var i = 0; i < 200; i++)
            Assert.True(client.Send(MessageKind.Request, 3, 160, (ulong)i, new byte[i * 499]));
        for (var i = 0; i < 200; i++)
            Assert.Equal($"Request 3/160 #{i} {i * 499}", await this.server.Next());

        var server = await accepted.Reader.ReadAsync();
        server.Send(MessageKind.Reply, 0, 0, 7, [1]);
        Assert.Equal("Reply 0/0 #7 1", await this.client.Next());
        server.Close("enough");
        Assert.Equal("closed: enough", await this.server.Next());
        Assert.StartsWith("closed: ", await this.client.Next());
        // Awaiting the closure above makes sure that the client knows of it; only then must Send
        // refuse.
        Assert.False(client.Send(MessageKind.Push, 1, 1, 0, []));
    }

    /// <summary>
    /// The first four bytes are the length, lowest byte first. In the third example the length of 1
    /// fits the single byte after the header, so it must be refused for the four bytes that start
    /// with 09.
    /// </summary>
    [Theory]
    [InlineData("ffffff7f 01030100 0000000000000000")] // Announces 2 GB.
    [InlineData("ffffffff 01030100 0000000000000000")]
    [InlineData("01000000 09030100 0000000000000000 00")]
    [InlineData("474554202f20485454502f312e310d0a0d0a")] // The beginning of a browser's request.
    public async Task Invalid_data_ends_the_connection(string hex)
    {
        using var socket = new TcpClient("127.0.0.1", listener.Port);
        socket.Client.Send(Convert.FromHexString(hex.Replace(" ", "")));
        Assert.StartsWith("closed: The received data isn't a message", await server.Next());
    }

    [Fact]
    public async Task Half_a_message_does_not_prevent_the_timeout()
    {
        using var socket = new TcpClient("127.0.0.1", listener.Port);
        // Five bytes are less than the 16 of a header, so the message stays unfinished.
        socket.Client.Send([9, 0, 0, 0, 1]);
        // Ringing before the connection is accepted would find no timer, and the closure would
        // never come.
        await accepted.Reader.ReadAsync();
        clock.Ring();
        Assert.Equal("closed: Nothing came for 5 s.", await server.Next());
    }

    [Fact]
    public async Task A_client_that_never_reads_is_disconnected()
    {
        using var socket = new TcpClient("127.0.0.1", listener.Port);
        var server = await accepted.Reader.ReadAsync();
        // Pushes 1 MiB at a time to a client that reads nothing, until Send refuses; the bound of
        // 100 ends the loop if it never does.
        for (var sent = 0; sent < 100 && server.Send(MessageKind.Push, 2, 1012, 0, new byte[1 << 20]); sent++) { }
        Assert.Equal("closed: Too much waits to be sent.", await this.server.Next());
    }

    /// <summary>The machine reaches itself by its own address, like a server on the internet.</summary>
    [Fact]
    public async Task A_changed_certificate_is_refused()
    {
        var addresses = NetworkInterface.GetAllNetworkInterfaces().SelectMany(static card => card.GetIPProperties().UnicastAddresses);
        var own = addresses.Select(static known => known.Address)
            .FirstOrDefault(address => !IPAddress.IsLoopback(address) && address.AddressFamily == AddressFamily.InterNetwork);
        Assert.SkipWhen(own == null, "This machine only has a loopback address.");
        // The first visit finds no list of known servers and must succeed, and so must the second,
        // which meets the same certificate again.
        var client = await Connect(own!.ToString());
        client.Send(MessageKind.Push, 1, 2, 0, [1, 2, 3]);
        Assert.Equal("Push 1/2 #0 3", await server.Next());
        await Connect(own.ToString());

        var known = Path.Combine(folder, "known");
        // Replaces the entry for this address and port with a value that doesn't belong to the
        // certificate, so the next visit must fail.
        File.WriteAllText(known, $"{own}:{listener.Port} 0123456789\n");
        await Assert.ThrowsAsync<IOException>(() => Connect(own.ToString()));
    }
}
