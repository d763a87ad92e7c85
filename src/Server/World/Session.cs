using System.Collections.Concurrent;
using System.Net;
using System.Numerics;
using System.Text;
using Engine;
using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// One connection: first it proves who plays, then it asks and tells.
sealed partial class Session : IConnectionOwner
{
    delegate PbObj? Answer(Session session, ReadOnlySpan<byte> body);

    /// Until the login, and from then on: the client asks for a sign of life about once a second.
    static readonly TimeSpan longestGreeting = TimeSpan.FromSeconds(10), longestSilence = TimeSpan.FromSeconds(60);

    static readonly ConcurrentDictionary<ulong, Session> online = new();
    static readonly ConcurrentDictionary<(ModuleCmd, int), bool> notOffered = new();

    readonly Connection connection;
    readonly AccountStore accounts;
    readonly Tickets tickets;
    readonly City city;
    readonly TimeProvider clock;
    ulong account;
    Role? role;
    Citizen? citizen;
    bool hasCheated;

    internal Session(Stream stream, EndPoint? remote, AccountStore accounts, Tickets tickets, City city, TimeProvider clock)
    {
        (this.accounts, this.tickets, this.city, this.clock) = (accounts, tickets, city, clock);
        connection = new Connection(stream, remote, this, longestBody: 64 << 10);
    }

    internal static int OnlineCount => online.Count;

    internal void Start()
    {
        connection.LimitSilence(longestGreeting, clock);
        connection.Start();
    }

    /// The message is copied.
    internal void Push(ModuleCmd module, ushort command, PbObj message)
    {
        var buffer = message.GetBuffer();
        connection.Send(MessageKind.Push, (byte)module, command, 0, buffer.AsSpan(0, message.MarshalTo(buffer, 0)));
    }

    void IConnectionOwner.Received(Connection from, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        var module = (ModuleCmd)header.Module;
        var isKnown = answers.TryGetValue((module, header.Command), out var answer);
        if (account == 0 && (module, header.Command) is not (ModuleCmd.Gateway, 1 or 2))
            throw new IOException("It asks before it has logged in.");
        if (!isKnown)
        {
            if (notOffered.TryAdd((module, header.Command), true))
                Log.Info($"{module} {header.Command} is not offered yet.");
            if (header.Kind == MessageKind.Request)
                Refuse(header.CallbackId, "not offered yet");
            return;
        }
        try
        {
            var reply = answer!(this, body);
            if (header.Kind != MessageKind.Request)
                return;
            var buffer = reply?.GetBuffer() ?? [];
            connection.Send(MessageKind.Reply, header.Module, header.Command, header.CallbackId, buffer.AsSpan(0, reply?.MarshalTo(buffer, 0) ?? 0));
        }
        catch (RefusedException refusal)
        {
            Refuse(header.CallbackId, refusal.Message);
        }
    }

    void IConnectionOwner.Closed(Connection from, string reason)
    {
        if (account == 0)
            Log.Info($"{from.Remote} never logged in: {reason}");
        else
            online.TryRemove(new KeyValuePair<ulong, Session>(account, this));
        if (citizen != null)
            city.Leave(citizen);
    }

    /// An error has bare field numbers for keys: 2 a code, 3 a text.
    void Refuse(ulong callbackId, string why)
    {
        var text = Encoding.UTF8.GetBytes(why.Length > 100 ? why[..100] : why);
        connection.Send(MessageKind.Error, 0, 0, callbackId, [2, 1, 3, (byte)text.Length, .. text]);
    }

    sealed class RefusedException(string why) : Exception(why);
}
