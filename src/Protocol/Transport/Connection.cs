using System.Net;
using System.Runtime.InteropServices;
using Engine;

namespace Veyra.NetModule;

/// Sends and receives messages over a stream. Either side has one. Any thread may send.
public sealed class Connection(Stream stream, EndPoint? remote, IConnectionOwner owner, int longestBody = Connection.LongestBody)
{
    public const int LongestBody = 1 << 20;

    /// What may wait to be sent. Who reads more slowly than that is cut off.
    const int LongestQueue = 16 * LongestBody;

    const int FirstBuffer = 16 << 10;

    readonly Lock _lock = new();
    readonly Signal _hasWork = new();
    byte[] _queue = new byte[FirstBuffer];
    byte[] _sending = new byte[FirstBuffer];
    int _queued;

    /// Until it waits for the signal, the sender looks by itself for what is queued.
    bool _isSending = true;

    volatile bool _isClosed;
    ITimer? _silence;
    TimeSpan _longestSilence;

    public EndPoint? Remote { get; } = remote;

    public bool IsOpen => !_isClosed;

    /// Begins to send and to receive. The owner knows the connection by then.
    public void Start()
    {
        Task.Run(SendQueue).Forget();
        Task.Run(Receive).Forget();
    }

    /// Closes the connection when no whole message has come for so long. A new limit takes the place of the last.
    public void LimitSilence(TimeSpan longest, TimeProvider clock)
    {
        _silence?.Dispose();
        _longestSilence = longest;
        _silence = clock.CreateTimer(_ => Close($"Nothing came for {longest.TotalSeconds} s."), null, longest, Timeout.InfiniteTimeSpan);
    }

    /// False when the connection is closed. The body is copied.
    public bool Send(MessageKind kind, byte module, ushort command, ulong callbackId, ReadOnlySpan<byte> body)
    {
        lock (_lock)
        {
            if (_isClosed)
                return false;
            if (_queued + MessageHeader.Size + body.Length <= LongestQueue)
            {
                Queue(new MessageHeader(body.Length, kind, module, command, callbackId), body);
                if (!_isSending)
                    _hasWork.Set();
                return _isSending = true;
            }
        }
        // Not under the lock, since it calls the owner.
        Close("Too much waits to be sent.");
        return false;
    }

    public void Close(string reason)
    {
        lock (_lock)
        {
            if (_isClosed)
                return;
            _isClosed = true;
        }
        _silence?.Dispose();
        stream.Dispose();
        owner.Closed(this, reason);
    }

    void Queue(MessageHeader header, ReadOnlySpan<byte> body)
    {
        var start = _queued;
        _queued += MessageHeader.Size + body.Length;
        if (_queued > _queue.Length)
            Array.Resize(ref _queue, PbFunc.FindNextPowerOf2(_queued));
        MemoryMarshal.Write(_queue.AsSpan(start), header);
        body.CopyTo(_queue.AsSpan(start + MessageHeader.Size));
    }

    /// Takes all that waits at once, until the stream is closed.
    async Task SendQueue()
    {
        try
        {
            while (!_isClosed)
                if (TakeQueue() is { Length: > 0 } bytes)
                    await stream.WriteAsync(bytes).ConfigureAwait(false);
                else
                    await _hasWork.Wait().ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException)
        {
            Close(exception.Message);
        }
    }

    ReadOnlyMemory<byte> TakeQueue()
    {
        lock (_lock)
        {
            var length = _queued;
            _isSending = length > 0;
            (_queue, _sending, _queued) = (_sending, _queue, 0);
            return _sending.AsMemory(0, length);
        }
    }

    async Task Receive()
    {
        var reason = "The other side has closed.";
        try
        {
            var buffer = new byte[FirstBuffer];
            var filled = 0;
            int read;
            while ((read = await stream.ReadAsync(buffer.AsMemory(filled)).ConfigureAwait(false)) > 0)
            {
                filled += read;
                var taken = Deliver(buffer.AsSpan(0, filled));
                filled -= taken;
                Buffer.BlockCopy(buffer, taken, buffer, 0, filled);
                // Grows only with what has come, not with what a header promises.
                if (filled == buffer.Length)
                    Array.Resize(ref buffer, 2 * buffer.Length);
            }
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException)
        {
            reason = exception.Message;
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"Message from {Remote}");
            reason = "A message could not be taken.";
        }
        Close(reason);
    }

    /// Hands over the whole messages, and gives the number of their bytes.
    int Deliver(ReadOnlySpan<byte> bytes)
    {
        var position = 0;
        while (!_isClosed && bytes.Length - position >= MessageHeader.Size)
        {
            var header = MemoryMarshal.Read<MessageHeader>(bytes[position..]);
            if (header.Length < 0 || header.Length > longestBody || header.Kind > MessageKind.Error)
                throw new IOException($"What came is no message: kind {(byte)header.Kind}, {header.Length} bytes.");
            var end = position + MessageHeader.Size + header.Length;
            if (end > bytes.Length)
                break;
            owner.Received(this, header, bytes[(position + MessageHeader.Size)..end]);
            position = end;
        }
        if (position > 0 && !_isClosed)
            _silence?.Change(_longestSilence, Timeout.InfiniteTimeSpan);
        return position;
    }
}
