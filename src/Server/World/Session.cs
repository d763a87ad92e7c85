using System.Collections.Concurrent;
using System.Net;
using System.Text;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// One connection: first it proves who plays, then it asks and tells. All but Push and Expel happens on the connection's thread.
sealed class Session : IConnectionOwner
{
    /// Until the login, and from then on: the client asks for a sign of life about once a second.
    static readonly TimeSpan longestGreeting = TimeSpan.FromSeconds(10), longestSilence = TimeSpan.FromSeconds(60);

    /// Bytes that may wait for him before the login, and from then on: ten seconds of frames beside 64 who walk are 1.3 MB.
    const int StrangersQueue = 64 << 10, PlayersQueue = 2 << 20;

    const int MostBeforeVoices = 64 << 10;

    /// A second, five seconds long. The client sends some 40, and what a slow line held back comes at once.
    const int MostMessages = 300;

    /// For the last words to somebody who must leave.
    static readonly TimeSpan farewell = TimeSpan.FromSeconds(3);

    static readonly ConcurrentDictionary<(byte, ushort), bool> notOffered = new();

    readonly Connection connection;
    readonly GameServer server;
    readonly Budget messages;

    /// What waits for the disk, and all that was said to him since, so that he hears it in this order.
    readonly Queue<(long Change, MessageHeader Header, byte[] Body)> late = [];
    int lateBytes;

    Ticket? ticket;
    ulong lastRequest;
    volatile bool isExpelled;
    ITimer? leaving;

    internal Session(Stream stream, EndPoint? remote, GameServer server)
    {
        messages = new Budget(server.Clock, MostMessages, seconds: 5);
        this.server = server;
        connection = new Connection(stream, remote, this, longestBody: 64 << 10) { LongestQueue = StrangersQueue };
    }

    /// 0 until the login.
    internal ulong Account { get; private set; }

    /// The one that he has chosen to play.
    internal Role? Role { get; set; }

    internal IPAddress? Address => (connection.Remote as IPEndPoint)?.Address;

    internal int RefusedTickets { get; set; }

    /// Since when each shop had the goods that it showed him last. Read and changed behind the door of the universe.
    internal Dictionary<int, long> SeenShops { get; } = [];

    /// Who he is in the city, while he is there. Only the city sets it.
    internal Citizen? Citizen { get; set; }

    /// He has heard that he must leave.
    internal bool IsExpelled => isExpelled;

    /// He comes into one scene at a time. Taken before the door of the universe, never while it is held.
    internal Lock Entrance { get; } = new();

    /// Nobody comes back into the city through a connection that has ended.
    internal bool HasEnded { get; set; }

    internal void Start()
    {
        CloseIn(longestGreeting, "He didn't say who he is.");
        connection.Start();
    }

    /// The login has shown whose connection this is.
    internal void Begin(ulong account, Ticket shown)
    {
        CheckIsNew(shown);
        Account = account;
        ticket = shown;
        leaving?.Dispose();
        connection.LongestQueue = PlayersQueue;
        connection.LimitSilence(longestSilence, server.Clock);
        server.Know(connection.Remote);
    }

    internal void Close(string reason) => connection.Close(reason);

    /// The message is copied. What tells of a change that isn't on the disk yet waits for that.
    internal void Push<T>(Command<T> what, T message) where T : PbObj
    {
        var buffer = message.GetBuffer();
        Say(MessageKind.Push, (byte)what.Module, what.Number, 0, buffer.AsSpan(0, message.MarshalTo(buffer, 0)));
    }

    /// What he sees now. It waits for nothing.
    internal void Show<T>(Command<T> what, T message) where T : PbObj
    {
        var buffer = message.GetBuffer();
        Show(what, buffer.AsSpan(0, message.MarshalTo(buffer, 0)));
    }

    /// Written already.
    internal void Show<T>(Command<T> what, ReadOnlySpan<byte> message) where T : PbObj =>
        connection.Send(MessageKind.Push, (byte)what.Module, what.Number, 0, message);

    /// What is worth nothing later. A slow reader goes without it.
    internal void PushLightly<T>(Command<T> what, T message) where T : PbObj
    {
        if (connection.Waiting < MostBeforeVoices)
            Show(what, message);
    }

    internal void Tell(PushSystemMessageType what, string message) =>
        Show(GatewayCmd.PushSystemMessage, new PushSystemMessageProto { MessageType = what, MessageContent = message });

    /// Tells him why, takes him out of the city at once, and closes the connection when he has had time to read it.
    internal void Expel(PushSystemMessageType why, string message = "")
    {
        isExpelled = true;
        server.Universe.End(this);
        Tell(why, message);
        CloseIn(farewell, $"He had to leave: {why}.");
    }

    void Say(MessageKind kind, byte module, ushort command, ulong callbackId, ReadOnlySpan<byte> body)
    {
        var things = server.Database.Things;
        var change = things.LastChange;
        lock (late)
        {
            if (late.Count == 0 && things.IsSettled(change))
            {
                connection.Send(kind, module, command, callbackId, body);
                return;
            }
            late.Enqueue((change, new MessageHeader(body.Length, kind, module, command, callbackId), body.ToArray()));
            lateBytes += body.Length;
        }
        if (lateBytes > connection.LongestQueue)
            connection.Close("Too much waits for the disk.");
        things.WhenSettled(change, SayLate);
    }

    void SayLate()
    {
        lock (late)
            while (late.TryPeek(out var next) && server.Database.Things.IsSettled(next.Change))
            {
                var (_, header, body) = late.Dequeue();
                lateBytes -= body.Length;
                connection.Send(header.Kind, header.Module, header.Command, header.CallbackId, body);
            }
    }

    void CloseIn(TimeSpan time, string reason)
    {
        leaving?.Dispose();
        leaving = server.Clock.CreateTimer(_ => connection.Close(reason), null, time, Timeout.InfiniteTimeSpan);
    }

    void IConnectionOwner.Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        if (isExpelled)
            return;
        if (!messages.Spend(1))
        {
            if (Account != 0)
                server.Features.Get<Login>().Rest(Account);
            throw new IOException("It talks without end.");
        }
        if (Account == 0 && !GatewayCmd.AuthenticateUser.Is(header) && !GatewayCmd.PingToGateway.Is(header))
            throw new IOException("It asks before it has logged in.");
        var isRequest = header.Kind == MessageKind.Request;
        lastRequest = header.CallbackId;
        if (isRequest && ticket != null)
            CheckIsNew(ticket);
        if (server.Features.To(header) is not { } answer)
        {
            if (notOffered.TryAdd((header.Module, header.Command), true))
                Log.Info($"{(ModuleCmd)header.Module} {header.Command} is not offered yet.");
            if (isRequest)
                Refuse(header.CallbackId, new RefusedException("not offered yet"));
            return;
        }
        server.Database.Things.BeginAnswer();
        try
        {
            var reply = answer(this, body);
            if (isRequest)
                Say(MessageKind.Reply, header.Module, header.Command, header.CallbackId, reply);
        }
        catch (RefusedException refusal)
        {
            if (isRequest)
                Refuse(header.CallbackId, refusal);
        }
    }

    void CheckIsNew(Ticket shown)
    {
        if (!shown.Takes(lastRequest))
            throw new IOException("It asks again what was asked before.");
    }

    /// Comes from whoever sends, perhaps from the midst of a frame of the city.
    void IConnectionOwner.Closed(Connection from, string reason) => Task.Run(() =>
    {
        if (Account == 0)
            Log.Info($"{from.Remote} never logged in: {reason}");
        else
            Log.Info($"Account {Account} has left: {reason}");
        leaving?.Dispose();
        server.Universe.End(this);
        server.Forget(this);
    }).Forget();

    /// An error has bare field numbers for keys: 2 is its number, 3 its text.
    void Refuse(ulong callbackId, RefusedException refusal)
    {
        var number = (ulong)refusal.Number;
        var text = Encoding.UTF8.GetBytes(refusal.Message);
        var body = new byte[2 + PbFunc.encodeVarintSize(number) + PbFunc.encodeVarintSize((ulong)text.Length) + text.Length];
        body[0] = 2;
        var end = PbFunc.encodeVarint(body, 1, number);
        body[end] = 3;
        text.CopyTo(body, PbFunc.encodeVarint(body, end + 1, (ulong)text.Length));
        Say(MessageKind.Error, 0, 0, callbackId, body);
    }
}
