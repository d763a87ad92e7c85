/*
 * Keeps at most one current connection and offers static calls to open it, send over it and close
 * it. connect_to dials on the calling thread, and Adopt makes the result current only if no later
 * attempt or close has raised _lastId meanwhile; Start is called after that. call and push both go
 * through Send to the current connection, while incoming messages and the end of a connection
 * reach the registered callbacks through the nested Owner. Callbacks belong in place before
 * connecting, since a push or reply that finds none is dropped.
 */
using System.Runtime.InteropServices;
using Engine;
using Veyra.NetModule;

namespace NetLibrary.Runtime;

/// The one connection of the game, as the channel calls it. The callbacks come from the connection's thread.
public static unsafe class NetPlugin
{
    /// <summary>
    /// Guards the comparison of _lastId together with the change of _current, so that adopting and
    /// closing can't interleave.
    /// </summary>
    static readonly Lock _lock = new();

    /// Of the game and of the web: a server has one certificate for both.
    public static KnownServers KnownServers { get; } = new(Path.Combine(DataFolder.Path, "known-servers"));

    static NetPluginWrap.OnPushCallback? _onPush;
    static NetPluginWrap.OnCallCallback? _onCall;
    static NetPluginWrap.OnReplyCallback? _onReply;
    static NetPluginWrap.OnCloseCallback? _onClose;

    static Owner? _current;
    static CancellationTokenSource? _attempt;
    /// <summary>
    /// Raised by each attempt and each close. It starts at -1 so that the first connection gets id
    /// 0 and negative results are left for failure: attempt 0, a close makes it 1, the next attempt
    /// is 2.
    /// </summary>
    static int _lastId = -1;

    public static bool register_push(NetPluginWrap.OnPushCallback fn)
    {
        _onPush = fn;
        return true;
    }

    public static bool register_call(NetPluginWrap.OnCallCallback fn, NetPluginWrap.OnReplyCallback replyFn)
    {
        _onCall = fn;
        _onReply = replyFn;
        return true;
    }

    public static bool register_close(NetPluginWrap.OnCloseCallback fn)
    {
        _onClose = fn;
        return true;
    }

    /// Negative when the request can't be sent: there will be no reply.
    public static int call(byte module, ushort cmd, byte* data, uint len, ulong callbackID) =>
        Send(MessageKind.Request, module, cmd, callbackID, data, len) ? 0 : -1;

    /// <summary>
    /// Callback id 0, as no reply is awaited. The result of Send is dropped, so the caller doesn't
    /// learn whether there was a connection.
    /// </summary>
    public static void push(byte module, ushort cmd, byte* data, uint len) => Send(MessageKind.Push, module, cmd, 0, data, len);

    /// Blocks until the connection is open or has failed; negative then. Of several attempts at a time, only the last one counts.
    public static int connect_to(string addr)
    {
        var attempt = new CancellationTokenSource();
        // The swap is atomic, so an earlier attempt is cancelled by just one caller, even when two
        // threads connect at once.
        Interlocked.Exchange(ref _attempt, attempt)?.Cancel();
        var owner = new Owner(Interlocked.Increment(ref _lastId));
        try
        {
            owner.Connection = Dialer.Connect(addr, KnownServers, owner, attempt.Token).GetAwaiter().GetResult();
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException)
        {
            Log.Warning($"No connection: {exception.Message}");
            return -1;
        }
        // Cancelling can come too late for a dial that has just succeeded. The id decides then,
        // and the loser closes its own connection.
        if (!Adopt(owner))
        {
            owner.Connection.Close("It was given up meanwhile.");
            return -1;
        }
        owner.Connection.Start();
        return owner.Id;
    }

    /// Also gives up an attempt that is still under way.
    public static bool close_connect()
    {
        Owner? closed;
        lock (_lock)
        {
            // Raised under the lock: an attempt either was adopted before and is closed below, or
            // comes later and is refused. With attempt 3 under way this makes 4, and Adopt finds 3
            // unequal to 4.
            Interlocked.Increment(ref _lastId);
            (closed, _current) = (_current, null);
        }
        Interlocked.Exchange(ref _attempt, null)?.Cancel();
        // Done after the lock is released, so that nothing Close sets off runs while it is held.
        closed?.Connection!.Close("The game has closed it.");
        // True only for a connection that had been adopted; giving up a mere attempt returns
        // false.
        return closed != null;
    }

    static bool Adopt(Owner owner)
    {
        Owner? former;
        lock (_lock)
        {
            if (owner.Id != _lastId)
                return false;
            (former, _current) = (_current, owner);
        }
        former?.Connection!.Close("Another connection took its place.");
        return true;
    }

    /// <summary>
    /// Reads _current once, so a close on another thread can't turn it to null between the check
    /// and the use. Without a connection the result is false.
    /// </summary>
    static bool Send(MessageKind kind, byte module, ushort cmd, ulong callbackId, byte* data, uint len) =>
        _current?.Connection!.Send(kind, module, cmd, callbackId, new ReadOnlySpan<byte>(data, (int)len)) ?? false;

    sealed class Owner(int id) : IConnectionOwner
    {
        public readonly int Id = id;

        /// <summary>
        /// Set by connect_to before Adopt, so it is not null in the owner that _current holds.
        /// </summary>
        public Connection? Connection;

        public void Received(Connection connection, in MessageHeader header, ReadOnlySpan<byte> body)
        {
            // An empty body has an address too; without one it would count as none.
            fixed (byte* data = &MemoryMarshal.GetReference(body))
                switch (header.Kind)
                {
                    case MessageKind.Push:
                        _onPush?.Invoke(header.Module, header.Command, (nint)data, (uint)body.Length);
                        break;
                    case MessageKind.Request:
                        // These values stand when no callback is registered: the request is then
                        // answered with an empty Reply.
                        uint length = 0;
                        var ok = true;
                        var answer = _onCall?.Invoke(header.Module, header.Command, (nint)data, (uint)body.Length, out length, out ok) ?? 0;
                        // Answers over the connection that asked, not over _current, and with the
                        // same callback id. A zero pointer gives an empty body, whatever length
                        // was reported.
                        connection.Send(
                            ok ? MessageKind.Reply : MessageKind.Error, header.Module, header.Command, header.CallbackId,
                            new ReadOnlySpan<byte>((void*)answer, answer == 0 ? 0 : (int)length));
                        break;
                    default:
                        _onReply?.Invoke(header.CallbackId, (nint)data, body.Length, header.Kind == MessageKind.Error);
                        break;
                }
        }

        public void Closed(Connection connection, string reason)
        {
            Log.Info($"Connection {Id} to {connection.Remote} ended: {reason}");
            _onClose?.Invoke(Id);
        }
    }
}
