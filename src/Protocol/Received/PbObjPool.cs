using Veyra.MLogRuntime;

namespace Veyra.NetModule;

/// Stands between the transport's thread, which reads bodies into pooled messages and queues them,
/// and the main thread, which takes them out once a frame in the order of their arrival.
public sealed class PbObjPool(int maxLen = 2048, int initialCapacity = 64)
{
    readonly Dictionary<Type, List<PoolEntry>> _typePools = [];
    readonly Lock _lock = new();
    PoolEntry[] _inUseInstances = new PoolEntry[initialCapacity];
    int _inUseCount;

    /// A push. Null when the queue is full.
    public PoolEntry? DeserializeAndCache<T>(byte module, ushort cmd, nint data, int length) where T : class, PbObj, new() =>
        DeserializeAndCache<T>(module, cmd, 0, data, length);

    /// An unreadable reply becomes an error; an unreadable push is queued with what could be read.
    public PoolEntry? DeserializeAndCache<T>(byte module, ushort cmd, ulong callbackId, nint data, int length)
        where T : class, PbObj, new()
    {
        var entry = Take<T>(module, cmd, callbackId);
        var body = entry.Message.Data;
        body.Clear();
        if (body.Unmarshal(data, length) >= 0)
            return Queue(entry);

        MLog.Error?.Log(LogModule.Net + "PbObjPool DeserializeAndCache<T> unmarshal error " + module + " " + cmd + " " + callbackId + " " + body.GetType().FullName);
        if (callbackId == 0)
            return Queue(entry);
        GiveBack(entry);
        return QueueError(callbackId, "Data unmarshal error", ReplyCode.LogicError);
    }

    public PoolEntry? DeserializeAndCacheForError(ulong callbackId, nint data, int length)
    {
        var entry = Take<ErrorData>(0, 0, callbackId);
        entry.Message.IsError = true;
        entry.Message.Data.Clear();
        if (entry.Message.Data.Unmarshal(data, length) >= 0)
            return Queue(entry);
        GiveBack(entry);
        return DeserializeAndCacheForOtherError(callbackId, "ErrorData unmarshal error");
    }

    public PoolEntry? DeserializeAndCacheForOtherError(ulong callbackId, string text) =>
        QueueError(callbackId, text, ReplyCode.OtherError);

    /// The transport waits while the callbacks run. A callback's fault is logged, and the next message goes on.
    public void ProcessInUseInstances(Action<Message>? callback)
    {
        if (callback == null)
            return;
        lock (_lock)
        {
            var count = _inUseCount;
            for (var i = 0; i < count; i++)
            {
                var entry = _inUseInstances[i];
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
            // What the callbacks queued themselves waits for the next frame.
            _inUseCount -= count;
            Array.Copy(_inUseInstances, count, _inUseInstances, 0, _inUseCount);
        }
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
        lock (_lock)
        {
            if (!_typePools.TryGetValue(typeof(T), out var entries))
                _typePools.Add(typeof(T), entries = []);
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
        lock (_lock)
        {
            if (_inUseCount >= maxLen)
            {
                entry.State = PbObjState.Idle;
                return null;
            }
            entry.State = PbObjState.InUse;
            if (_inUseCount == _inUseInstances.Length)
                Array.Resize(ref _inUseInstances, Math.Max(1, _inUseCount * 2));
            _inUseInstances[_inUseCount++] = entry;
            return entry;
        }
    }

    void GiveBack(PoolEntry entry)
    {
        lock (_lock)
            entry.State = PbObjState.Idle;
    }
}
