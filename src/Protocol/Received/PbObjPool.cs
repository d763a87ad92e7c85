using Core.Logging;

namespace Veyra.Protocol;

/// <summary>
/// Passes received messages from the transport's thread to the main thread, which handles them once per frame in the order of their
/// arrival.
/// </summary>
public sealed class PbObjPool(int maxLen = 2048, int initialCapacity = 64)
{
    readonly Dictionary<Type, List<PoolEntry>> typePools = [];
    readonly Lock gate = new();
    PoolEntry[] inUseInstances = new PoolEntry[initialCapacity];
    int inUseCount;

    /// <summary>
    /// Reads a message and queues it. Returns null if the queue is full. An unreadable reply is queued as an error; an unreadable push
    /// (callbackId 0) is queued with everything that could be read.
    /// </summary>
    public PoolEntry? DeserializeAndCache<T>(byte module, ushort cmd, ulong callbackId, ReadOnlySpan<byte> data)
        where T : class, PbObj, new()
    {
        var entry = Take<T>(module, cmd, callbackId);
        var body = entry.Message.Data;
        body.Clear();
        if (Read(body, data) >= 0)
            return Queue(entry);

        MLog.Error?.Log(LogModule.Net + "PbObjPool DeserializeAndCache<T> unmarshal error " + module + " " + cmd + " " + callbackId + " "
            + body.GetType().FullName);
        if (callbackId == 0)
            return Queue(entry);
        GiveBack(entry);
        return QueueError(callbackId, "Data unmarshal error", ReplyCode.LogicError);
    }

    public PoolEntry? DeserializeAndCacheForError(ulong callbackId, ReadOnlySpan<byte> data)
    {
        var entry = Take<ErrorData>(0, 0, callbackId);
        entry.Message.IsError = true;
        entry.Message.Data.Clear();
        if (Read(entry.Message.Data, data) >= 0)
            return Queue(entry);
        GiveBack(entry);
        return DeserializeAndCacheForOtherError(callbackId, "ErrorData unmarshal error");
    }

    public PoolEntry? DeserializeAndCacheForOtherError(ulong callbackId, string text) =>
        QueueError(callbackId, text, ReplyCode.OtherError);

    /// <summary>Handles all queued messages. The transport has to wait in the meantime. Exceptions in the callback are logged.</summary>
    public void ProcessInUseInstances(Action<Message>? callback)
    {
        if (callback == null)
            return;
        lock (gate)
        {
            var count = inUseCount;
            for (var i = 0; i < count; i++)
            {
                var entry = inUseInstances[i];
                try
                {
                    callback(entry.Message);
                }
                catch (Exception exception)
                {
                    MLog.Error?.Log(LogModule.Net + "PbObjPool ProcessInUseInstances error " + exception.Message);
                }
                entry.State = PbObjState.Idle;
            }
            // Messages that the callbacks have queued wait for the next frame.
            inUseCount -= count;
            Array.Copy(inUseInstances, count, inUseInstances, 0, inUseCount);
        }
    }

    static unsafe int Read(PbObj message, ReadOnlySpan<byte> body)
    {
        fixed (byte* data = body)
            return message.Unmarshal(data, body.Length);
    }

    PoolEntry? QueueError(ulong callbackId, string text, ReplyCode replyCode)
    {
        var entry = Take<ErrorData>(0, 0, callbackId);
        entry.Message.IsError = true;
        var error = (ErrorData)entry.Message.Data;
        error.Clear();
        error.msg = text;
        error.replyCode = replyCode;
        return Queue(entry);
    }

    PoolEntry Take<T>(byte module, ushort cmd, ulong callbackId) where T : class, PbObj, new()
    {
        lock (gate)
        {
            if (!typePools.TryGetValue(typeof(T), out var entries))
                typePools.Add(typeof(T), entries = []);
            var entry = entries.Find(static entry => entry.State == PbObjState.Idle);
            if (entry == null)
                entries.Add(entry = new PoolEntry(new Message(new T())));
            entry.State = PbObjState.Serializing;
            var message = entry.Message;
            message.Module = module;
            message.Cmd = cmd;
            message.CallbackId = callbackId;
            message.Type = callbackId == 0 ? MsgType.Push : MsgType.Reply;
            return entry;
        }
    }

    PoolEntry? Queue(PoolEntry entry)
    {
        lock (gate)
        {
            if (inUseCount >= maxLen)
            {
                entry.State = PbObjState.Idle;
                return null;
            }
            entry.State = PbObjState.InUse;
            if (inUseCount == inUseInstances.Length)
                Array.Resize(ref inUseInstances, Math.Max(1, inUseCount * 2));
            inUseInstances[inUseCount++] = entry;
            return entry;
        }
    }

    void GiveBack(PoolEntry entry)
    {
        lock (gate)
            entry.State = PbObjState.Idle;
    }
}
