using System.Collections.Concurrent;
using System.Net;
using System.Text;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>
/// The connection of one client. The client first logs in, then sends requests and commands. Everything except Push and Expel runs on the
/// connection's thread.
/// </summary>
sealed class Session : IConnectionOwner
{
    /// <summary>Time that a client has to log in.</summary>
    static readonly TimeSpan longestGreeting = TimeSpan.FromSeconds(10);

    /// <summary>Time without any message after which the connection is closed. Clients send a ping about once a second.</summary>
    static readonly TimeSpan longestSilence = TimeSpan.FromSeconds(60);

    /// <summary>Bytes that may wait to be sent before the login.</summary>
    const int StrangersQueue = 64 << 10;

    /// <summary>Bytes that may wait to be sent after the login. Ten seconds of frames beside 64 walking players take 1.3 MB.</summary>
    const int PlayersQueue = 2 << 20;

    /// <summary>Bytes waiting to be sent above which voices and similar messages are dropped.</summary>
    const int MostBeforeVoices = 64 << 10;

    /// <summary>
    /// Messages that a client may send per second, on average over five seconds. It sends about 40, but a slow line may deliver many at
    /// once.
    /// </summary>
    const int MostMessages = 300;

    /// <summary>Time until the connection of an expelled player is closed, so that the client can show the reason.</summary>
    static readonly TimeSpan farewell = TimeSpan.FromSeconds(3);

    static readonly ConcurrentDictionary<(byte, ushort), bool> notOffered = new();

    readonly Connection connection;
    readonly GameServer server;
    readonly Budget messages;

    /// <summary>Messages that wait until a change is on the disk, and all later ones, so that the order stays the same.</summary>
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

    /// <summary>Account of the player; 0 before the login.</summary>
    internal ulong Account { get; private set; }

    /// <summary>The role that the player has chosen.</summary>
    internal Role? Role { get; set; }

    internal IPAddress? Address => (connection.Remote as IPEndPoint)?.Address;

    internal int RefusedTickets { get; set; }

    /// <summary>The player inside a scene; null outside of one. Only the universe sets it.</summary>
    internal Citizen? Citizen { get; set; }

    /// <summary>True if the player has been told to leave.</summary>
    internal bool IsExpelled => isExpelled;

    /// <summary>Held while the player changes from one scene to another. Lock it before Universe.Door, never while holding that.</summary>
    internal Lock Travel { get; } = new();

    /// <summary>The scene to which the player was sent last; null if none. Protected by Universe.Door.</summary>
    internal ulong? Goal { get; set; }

    /// <summary>True once the connection has ended. Its player can't enter a scene any more.</summary>
    internal bool HasEnded { get; set; }

    internal void Start()
    {
        CloseIn(longestGreeting, "The client didn't log in.");
        connection.Start();
    }

    /// <summary>Called when the login has shown whose connection this is.</summary>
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

    /// <summary>
    /// Sends a message, of which a copy is made. If this thread has changed something that isn't on the disk yet, the message waits for
    /// that.
    /// </summary>
    internal void Push<T>(Command<T> what, T message) where T : PbObj
    {
        var buffer = message.GetBuffer();
        Say(MessageKind.Push, (byte)what.Module, what.Number, 0, buffer.AsSpan(0, message.MarshalTo(buffer, 0)));
    }

    /// <summary>Sends a message at once, without waiting for the disk.</summary>
    internal void Show<T>(Command<T> what, T message) where T : PbObj
    {
        var buffer = message.GetBuffer();
        Show(what, buffer.AsSpan(0, message.MarshalTo(buffer, 0)));
    }

    /// <summary>Sends a message that is already serialised, without waiting for the disk.</summary>
    internal void Show<T>(Command<T> what, ReadOnlySpan<byte> message) where T : PbObj =>
        connection.Send(MessageKind.Push, (byte)what.Module, what.Number, 0, message);

    /// <summary>Sends a message that is useless later, such as a voice. It is dropped if the client reads too slowly.</summary>
    internal void PushLightly<T>(Command<T> what, T message) where T : PbObj
    {
        if (connection.Waiting < MostBeforeVoices)
            Show(what, message);
    }

    internal void Tell(PushSystemMessageType what, string message) =>
        Show(GatewayCmd.PushSystemMessage, new PushSystemMessageProto { MessageType = what, MessageContent = message });

    /// <summary>Tells the player the reason, takes the player out of the scene, and closes the connection after a moment.</summary>
    internal void Expel(PushSystemMessageType why, string message = "")
    {
        isExpelled = true;
        server.Universe.End(this);
        Tell(why, message);
        CloseIn(farewell, $"The player was told to leave: {why}.");
    }

    void Say(MessageKind kind, byte module, ushort command, ulong callbackId, ReadOnlySpan<byte> body)
    {
        var things = server.Database.SavedThings;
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
            connection.Close("Too many messages wait for the disk.");
        things.WhenSettled(change, SayLate);
    }

    void SayLate()
    {
        lock (late)
            while (late.TryPeek(out var next) && server.Database.SavedThings.IsSettled(next.Change))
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
            throw new IOException("The client sends too many messages.");
        }
        if (Account == 0 && !GatewayCmd.AuthenticateUser.Is(header) && !GatewayCmd.PingToGateway.Is(header))
            throw new IOException("The client sent a request before the login.");
        var isRequest = header.Kind == MessageKind.Request;
        lastRequest = header.CallbackId;
        if (isRequest && ticket != null)
            CheckIsNew(ticket);
        if (server.Features.To(header) is not { } answer)
        {
            if (notOffered.TryAdd((header.Module, header.Command), true))
                Log.Info($"{(ModuleCmd)header.Module} {header.Command} has no answer yet.");
            if (isRequest)
                Refuse(header.CallbackId, new RefusedException("The server doesn't support this request yet."));
            return;
        }
        server.Database.SavedThings.BeginAnswer();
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
            throw new IOException("The client repeated an earlier request.");
    }

    /// <summary>May be called from inside of a frame, so the rest runs on another thread.</summary>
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

    /// <summary>Sends an error. Its body has bare field numbers as keys: 2 for the number, 3 for the text.</summary>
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
