using System.Collections.Concurrent;
using System.Net;
using System.Text;
using Engine;
using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// One connection: first it proves who plays, then it asks and tells. All but Push and Expel happens on the connection's thread.
sealed partial class Session : IConnectionOwner
{
    delegate PbObj? Answer(Session session, ReadOnlySpan<byte> body);

    /// Until the login, and from then on: the client asks for a sign of life about once a second.
    static readonly TimeSpan longestGreeting = TimeSpan.FromSeconds(10), longestSilence = TimeSpan.FromSeconds(60);

    /// For the last words to somebody who must leave.
    static readonly TimeSpan farewell = TimeSpan.FromSeconds(3);

    static readonly ConcurrentDictionary<(ModuleCmd, int), bool> notOffered = new();

    readonly Connection connection;
    readonly GameServer server;
    ulong account;
    Ticket? ticket;
    ulong lastRequest;
    Role? role;
    volatile bool isExpelled;
    ITimer? leaving;
    bool hasCheated;

    internal Session(Stream stream, EndPoint? remote, GameServer server)
    {
        this.server = server;
        connection = new Connection(stream, remote, this, longestBody: 64 << 10);
    }

    /// Who he is in the city, while he is there. Only the city sets it.
    internal Citizen? Citizen { get; set; }

    /// Nobody comes back into the city through a connection that has ended.
    internal bool HasEnded { get; set; }

    internal void Start()
    {
        connection.LimitSilence(longestGreeting, server.Clock);
        connection.Start();
    }

    internal void Close(string reason) => connection.Close(reason);

    /// The message is copied.
    internal void Push(ModuleCmd module, ushort command, PbObj message)
    {
        var buffer = message.GetBuffer();
        connection.Send(MessageKind.Push, (byte)module, command, 0, buffer.AsSpan(0, message.MarshalTo(buffer, 0)));
    }

    internal void Tell(PushSystemMessageType what, string message) =>
        Push(ModuleCmd.Gateway, 52, new PushSystemMessageProto { MessageType = what, MessageContent = message });

    /// Tells him why, takes him out of the city at once, and closes the connection when he has had time to read it.
    internal void Expel(PushSystemMessageType why, string message = "")
    {
        isExpelled = true;
        server.City.End(this);
        Tell(why, message);
        leaving = server.Clock.CreateTimer(_ => connection.Close($"He had to leave: {why}."), null, farewell, Timeout.InfiniteTimeSpan);
    }

    void IConnectionOwner.Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        if (isExpelled)
            return;
        var (module, isRequest) = ((ModuleCmd)header.Module, header.Kind == MessageKind.Request);
        if (account == 0 && (module, header.Command) is not (ModuleCmd.Gateway, 1 or 2))
            throw new IOException("It asks before it has logged in.");
        lastRequest = header.CallbackId;
        if (isRequest && ticket != null)
            CheckIsNew(ticket);
        if (!answers.TryGetValue((module, header.Command), out var answer))
        {
            if (notOffered.TryAdd((module, header.Command), true))
                Log.Info($"{module} {header.Command} is not offered yet.");
            if (isRequest)
                Refuse(header.CallbackId, "not offered yet");
            return;
        }
        try
        {
            var reply = answer(this, body);
            if (!isRequest)
                return;
            var buffer = reply?.GetBuffer() ?? [];
            connection.Send(MessageKind.Reply, header.Module, header.Command, header.CallbackId, buffer.AsSpan(0, reply?.MarshalTo(buffer, 0) ?? 0));
        }
        catch (RefusedException refusal)
        {
            if (isRequest)
                Refuse(header.CallbackId, refusal.Message);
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
        if (account == 0)
            Log.Info($"{from.Remote} never logged in: {reason}");
        else
            Log.Info($"Account {account} has left: {reason}");
        leaving?.Dispose();
        server.Forget(this, account);
        server.City.End(this);
    }).Forget();

    /// An error has bare field numbers for keys: 3 is its text.
    void Refuse(ulong callbackId, string why)
    {
        var text = Encoding.UTF8.GetBytes(why);
        var body = new byte[1 + PbFunc.encodeVarintSize((ulong)text.Length) + text.Length];
        body[0] = 3;
        text.CopyTo(body, PbFunc.encodeVarint(body, 1, (ulong)text.Length));
        connection.Send(MessageKind.Error, 0, 0, callbackId, body);
    }

    static T Read<T>(ReadOnlySpan<byte> body) where T : class, PbObj, new()
    {
        var message = new T();
        ReadInto(message, body);
        return message;
    }

    static unsafe void ReadInto(PbObj message, ReadOnlySpan<byte> body)
    {
        fixed (byte* bytes = body)
            if (message.Unmarshal(bytes, body.Length) != 0)
                throw new IOException($"What came is no {message.GetType().Name}.");
    }
}
