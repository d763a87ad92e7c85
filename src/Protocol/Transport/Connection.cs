using System.Net;
using System.Runtime.InteropServices;

namespace Veyra.Protocol;

/// Sends and receives messages over a stream. Either side has one. Any thread may send.
public sealed class Connection(Stream stream, EndPoint? remote, IConnectionOwner owner, int longestBody = Connection.LongestBody)
{
    public const int LongestBody = 1 << 20;

    const int FirstBuffer = 4 << 10;

    /// What has grown beyond that is given back once it is empty.
    const int LargestRest = 64 << 10;

    readonly Lock gate = new();
    readonly Signal hasWork = new();
    byte[] queue = new byte[FirstBuffer];
    byte[] sending = new byte[FirstBuffer];
    int queued, leaving;

    /// Until it waits for the signal, the sender looks by itself for what is queued.
    bool isSending = true;

    volatile bool isClosed;
    ITimer? silence;
    TimeSpan longestSilence;

    public EndPoint? Remote { get; } = remote;

    public bool IsOpen => !isClosed;

    /// Bytes that may wait to be sent. Who reads more slowly than that is cut off.
    public int LongestQueue { get; set; } = 16 * LongestBody;

    /// Bytes that wait to be sent.
    public int Waiting
    {
        get
        {
            lock (gate)
                return leaving + queued;
        }
    }

    /// Begins to send and to receive. The owner knows the connection by then.
    public void Start()
    {
        Task.Run(SendQueue).Forget();
        Task.Run(Receive).Forget();
    }

    /// Closes the connection when no whole message has come for so long. A new limit takes the place of the last.
    public void LimitSilence(TimeSpan longest, TimeProvider clock)
    {
        silence?.Dispose();
        longestSilence = longest;
        silence = clock.CreateTimer(_ => Close($"Nothing came for {longest.TotalSeconds} s."), null, longest, Timeout.InfiniteTimeSpan);
    }

    /// False when the connection is closed. The body is copied.
    public bool Send(MessageKind kind, byte module, ushort command, ulong callbackId, ReadOnlySpan<byte> body)
    {
        lock (gate)
        {
            if (isClosed)
                return false;
            if (leaving + queued + MessageHeader.Size + body.Length <= LongestQueue)
            {
                Queue(new MessageHeader(body.Length, kind, module, command, callbackId), body);
                if (!isSending)
                    hasWork.Set();
                return isSending = true;
            }
        }
        // Not under the lock, since it calls the owner.
        Close("Too much waits to be sent.");
        return false;
    }

    public void Close(string reason)
    {
        lock (gate)
        {
            if (isClosed)
                return;
            isClosed = true;
        }
        silence?.Dispose();
        stream.Dispose();
        owner.Closed(this, reason);
    }

    void Queue(MessageHeader header, ReadOnlySpan<byte> body)
    {
        var start = queued;
        queued += MessageHeader.Size + body.Length;
        if (queued > queue.Length)
            Array.Resize(ref queue, PbFunc.FindNextPowerOf2(queued));
        MemoryMarshal.Write(queue.AsSpan(start), header);
        body.CopyTo(queue.AsSpan(start + MessageHeader.Size));
    }

    /// Takes all that waits at once, until the stream is closed.
    async Task SendQueue()
    {
        try
        {
            while (!isClosed)
                if (TakeQueue() is { Length: > 0 } bytes)
                    await stream.WriteAsync(bytes).ConfigureAwait(false);
                else
                    await hasWork.Wait().ConfigureAwait(false);
        }
        catch (Exception exception) when (exception is IOException or ObjectDisposedException)
        {
            Close(exception.Message);
        }
    }

    ReadOnlyMemory<byte> TakeQueue()
    {
        lock (gate)
        {
            (queue, sending, leaving, queued) = (Rested(sending), queue, queued, 0);
            isSending = leaving > 0;
            return sending.AsMemory(0, leaving);
        }
    }

    static byte[] Rested(byte[] empty) => empty.Length > LargestRest ? new byte[FirstBuffer] : empty;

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
                else if (filled == 0)
                    buffer = Rested(buffer);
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
        while (!isClosed && bytes.Length - position >= MessageHeader.Size)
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
        if (position > 0 && !isClosed)
            silence?.Change(longestSilence, Timeout.InfiniteTimeSpan);
        return position;
    }
}
