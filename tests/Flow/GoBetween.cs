using System.Net;
using ServerTests;
using Veyra.Protocol;

namespace FlowTests;

/// <summary>A proxy between the game and its server. It can change, delay, add and record messages, and drop the connection.</summary>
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

    /// <summary>Called with each reply of the server. Returns the reply to pass on, or null for none.</summary>
    internal Func<MessageHeader, byte[], byte[]?> Change { get; set; } = static (_, body) => body;

    /// <summary>Called with the path and the answer of each web request. Returns the answer to pass on.</summary>
    internal Func<string, string, string> ChangeText { get; set; } = static (_, answer) => answer;

    /// <summary>Shortest and longest delay of a message in milliseconds; null for none. Messages keep their order.</summary>
    internal (int Least, int Most)? Delay { get; set; }

    /// <summary>Sends the game a message that doesn't come from the server.</summary>
    internal void Say<T>(Command<T> what, T message) where T : PbObj =>
        game?.Send(MessageKind.Push, (byte)what.Module, what.Number, 0, message.Marshal());

    /// <summary>Everything that the game has sent: paths, credentials and bodies.</summary>
    internal System.Collections.Concurrent.ConcurrentQueue<(string Path, string Proof, byte[] Body)> Heard { get; } = [];

    string GameAddress { get; set; } = "";

    /// <summary>Drops all data from now on. Neither side is told, and open connections stay silent for good.</summary>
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

    /// <summary>Passes on web requests. Replaces the game server's address in answers by that of this proxy.</summary>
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

    /// <summary>Passes on a request. Aborts it if the server is down.</summary>
    async Task Pass(HttpListenerContext context)
    {
        var told = new MemoryStream();
        await context.Request.InputStream.CopyToAsync(told);
        Heard.Enqueue((context.Request.RawUrl!, $"{context.Request.Headers["Authorization"]}", told.ToArray()));
        using var request = new HttpRequestMessage(HttpMethod.Post, server + context.Request.RawUrl)
            { Content = new ByteArrayContent(told.ToArray()) };
        request.Content.Headers.TryAddWithoutValidation("Content-Type", "application/json");
        request.Headers.TryAddWithoutValidation("Authorization", context.Request.Headers["Authorization"]);
        try
        {
            var answer = await (await http.SendAsync(request)).Content.ReadAsStringAsync();
            if (System.Text.RegularExpressions.Regex.Match(answer, "127\\.0\\.0\\.1:\\d+") is { Success: true, Value: var address })
                answer = answer.Replace(GameAddress = address, $"127.0.0.1:{port}");
            answer = ChangeText(context.Request.RawUrl!, answer);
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
