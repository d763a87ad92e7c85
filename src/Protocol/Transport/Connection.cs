using System.Diagnostics;
using System.Net;
using System.Runtime.InteropServices;

namespace Veyra.Protocol;

/// <summary>Sends and receives messages over a stream, on both the client and the server. Any thread may send.</summary>
public sealed class Connection(Stream stream, EndPoint? remote, IConnectionOwner owner, int longestBody = Connection.LongestBody)
{
    public const int LongestBody = 1 << 20;

    const int FirstBuffer = 4 << 10;

    /// <summary>Size in bytes above which an empty buffer is replaced by a small one.</summary>
    const int LargestRest = 64 << 10;

    readonly Lock gate = new();
    readonly Signal hasWork = new();
    byte[] queue = new byte[FirstBuffer];
    byte[] sending = new byte[FirstBuffer];
    int queued, leaving;

    /// <summary>Whether the sender is active and checks the queue itself, so that it needs no signal.</summary>
    bool isSending = true;

    volatile bool isClosed;
    ITimer? silence;
    TimeSpan longestSilence;

    public EndPoint? Remote { get; } = remote;

    public bool IsOpen => !isClosed;

    /// <summary>Most bytes that may wait to be sent. If the other side reads too slowly, the connection is closed.</summary>
    public int LongestQueue { get; set; } = 16 * LongestBody;

    /// <summary>Number of bytes that wait to be sent.</summary>
    public int Waiting
    {
        get
        {
            lock (gate)
                return leaving + queued;
        }
    }

    /// <summary>Starts sending and receiving. Call it when the owner knows the connection.</summary>
    public void Start()
    {
        Task.Run(SendQueue).Forget();
        Task.Run(Receive).Forget();
    }

    /// <summary>Closes the connection if no complete message arrives for this time. Replaces an earlier limit.</summary>
    public void LimitSilence(TimeSpan longest, TimeProvider clock)
    {
        silence?.Dispose();
        longestSilence = longest;
        silence = clock.CreateTimer(_ => Close($"Nothing came for {longest.TotalSeconds} s."), null, longest, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Queues a message and copies its body. Returns false if the connection is closed.</summary>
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
        // Closing notifies the owner, whose code must not run inside the lock.
        Close("Too much waits to be sent.");
        return false;
    }

    /// <summary>Closes the connection when everything that is queued has been sent, at the latest after the given time.</summary>
    public async Task Finish(string reason, TimeSpan longest)
    {
        var start = Stopwatch.GetTimestamp();
        while (IsOpen && Waiting > 0 && Stopwatch.GetElapsedTime(start) < longest)
            await Task.Delay(1).ConfigureAwait(false);
        Close(reason);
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

    /// <summary>Sends everything that is queued, until the stream is closed.</summary>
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
                // The buffer grows only with received data, not with the length that a header claims.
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
            reason = "A message couldn't be handled.";
        }
        Close(reason);
    }

    /// <summary>Passes on all complete messages and returns the number of their bytes.</summary>
    int Deliver(ReadOnlySpan<byte> bytes)
    {
        var position = 0;
        while (!isClosed && bytes.Length - position >= MessageHeader.Size)
        {
            var header = MemoryMarshal.Read<MessageHeader>(bytes[position..]);
            if (header.Length < 0 || header.Length > longestBody || header.Kind > MessageKind.Error)
                throw new IOException($"The received data isn't a message: kind {(byte)header.Kind}, {header.Length} bytes.");
            var end = position + MessageHeader.Size + header.Length;
            if (end > bytes.Length)
                break;
            // The time is counted from the arrival of a message, not from its answer.
            silence?.Change(longestSilence, Timeout.InfiniteTimeSpan);
            owner.Received(this, header, bytes[(position + MessageHeader.Size)..end]);
            position = end;
        }
        return position;
    }
}
