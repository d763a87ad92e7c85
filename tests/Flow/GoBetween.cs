using System.Net;
using ServerTests;
using Veyra.Protocol;

namespace FlowTests;

/// Lies between the game and its server. It passes on what both say, unless a test has it say something else.
sealed class GoBetween : IDisposable
{
    static readonly HttpClient http = new();

    readonly string server;
    readonly HttpListener web = new();
    readonly int port = Ports.Next();
    Listener? listener;
    Connection? game;
    volatile bool isPulled;

    internal GoBetween(string server)
    {
        this.server = server;
        Address = $"http://127.0.0.1:{Ports.Next()}";
        web.Prefixes.Add(Address + "/");
        web.Start();
        _ = PassRequests();
        PlugIn();
    }

    internal string Address { get; }

    /// Gets each reply of the server before the game does, and gives what the game gets. Null holds it back.
    internal Func<MessageHeader, byte[], byte[]?> Change { get; set; } = static (_, body) => body;

    /// Milliseconds that each word takes, at least and at most. They arrive in their order.
    internal (int Least, int Most)? Delay { get; set; }

    /// Sends the game what the server hasn't said.
    internal void Say<T>(Command<T> what, T message) where T : PbObj =>
        game?.Send(MessageKind.Push, (byte)what.Module, what.Number, 0, message.Marshal());

    /// All that the game has told this server: paths, proofs and bodies.
    internal System.Collections.Concurrent.ConcurrentQueue<(string Path, string Proof, byte[] Body)> Heard { get; } = [];

    string GameAddress { get; set; } = "";

    /// Neither side hears of it: what stood open stays silent for ever.
    internal void Pull()
    {
        isPulled = true;
        listener?.Dispose();
    }

    internal void PlugIn()
    {
        isPulled = false;
        listener = new Listener(new IPEndPoint(IPAddress.Loopback, port), null, (stream, remote) => new Line(this, stream, remote));
    }

    public void Dispose()
    {
        listener?.Dispose();
        web.Close();
    }

    /// Where the login service names the game server, it names this.
    async Task PassRequests()
    {
        try
        {
            while (await web.GetContextAsync() is var context)
                await Pass(context);
        }
        catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
        {
        }
    }

    /// The game asks at any time, also while there is no server.
    async Task Pass(HttpListenerContext context)
    {
        var told = new MemoryStream();
        await context.Request.InputStream.CopyToAsync(told);
        Heard.Enqueue((context.Request.RawUrl!, $"{context.Request.Headers["Authorization"]}", told.ToArray()));
        using var body = new ByteArrayContent(told.ToArray());
        body.Headers.TryAddWithoutValidation("Content-Type", "application/json");
        try
        {
            var answer = await (await http.PostAsync(server + context.Request.RawUrl, body)).Content.ReadAsStringAsync();
            if (System.Text.RegularExpressions.Regex.Match(answer, "127\\.0\\.0\\.1:\\d+") is { Success: true, Value: var address })
                answer = answer.Replace(GameAddress = address, $"127.0.0.1:{port}");
            context.Response.Close(System.Text.Encoding.UTF8.GetBytes(answer), willBlock: false);
        }
        catch (HttpRequestException)
        {
            context.Response.Abort();
        }
    }

    sealed class Line : IConnectionOwner
    {
        readonly GoBetween between;
        readonly Connection near, far;
        Task lastToGame = Task.CompletedTask, lastToServer = Task.CompletedTask;

        internal Line(GoBetween between, Stream stream, EndPoint? remote)
        {
            this.between = between;
            near = new Connection(stream, remote, this);
            far = Dialer.Connect(between.GameAddress, new KnownServers(Path.GetTempFileName()), this).Result;
            between.game = near;
            near.Start();
            far.Start();
        }

        public void Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
        {
            if (between.isPulled)
                return;
            if (from == near)
                between.Heard.Enqueue(("", "", body.ToArray()));
            var passed = from == far && header.Kind == MessageKind.Reply ? between.Change(header, body.ToArray()) : body.ToArray();
            if (passed == null)
                return;
            if (between.Delay is not { } delay)
                (from == near ? far : near).Send(header.Kind, header.Module, header.Command, header.CallbackId, passed);
            else if (from == near)
                lastToServer = Pass(lastToServer, far, header, passed, delay);
            else
                lastToGame = Pass(lastToGame, near, header, passed, delay);
        }

        static async Task Pass(Task before, Connection to, MessageHeader header, byte[] body, (int Least, int Most) delay)
        {
            await Task.Delay(Random.Shared.Next(delay.Least, delay.Most));
            await before;
            to.Send(header.Kind, header.Module, header.Command, header.CallbackId, body);
        }

        public void Closed(Connection from, string reason)
        {
            if (!between.isPulled)
                (from == near ? far : near)?.Close(reason);
        }
    }
}
