using System.Collections.Concurrent;
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// Those who hear one kind of push.
abstract class PushListeners
{
    static readonly ConcurrentDictionary<(byte Module, ushort Number), PushListeners> all = [];

    /// Any thread may ask. What nobody hears isn't read.
    internal static PushListeners? Find(byte module, ushort number) => all.GetValueOrDefault((module, number));

    internal static PushListeners<T> Of<T>(Command<T> push) where T : class, PbObj, new() =>
        (PushListeners<T>)all.GetOrAdd(((byte)push.Module, push.Number), static _ => new PushListeners<T>());

    /// On the connection's thread.
    internal abstract void Read(PbObjPool pool, in MessageHeader header, ReadOnlySpan<byte> body);

    internal abstract void Tell(PbObj message);
}

sealed class PushListeners<T> : PushListeners where T : class, PbObj, new()
{
    internal Action<T>? Listeners { get; set; }

    /// On the connection's thread, which reads into the same message each time.
    internal Action<T>? HearsAtOnce { get; set; }

    readonly T atOnce = new();

    internal override void Read(PbObjPool pool, in MessageHeader header, ReadOnlySpan<byte> body)
    {
        if (HearsAtOnce != null)
        {
            var bytes = body.ToArray();
            atOnce.Clear();
            if (atOnce.Unmarshal(bytes, 0, bytes.Length) == 0)
                HearsAtOnce(atOnce);
        }
        if (Listeners != null)
            pool.DeserializeAndCache<T>(header.Module, header.Command, 0, body);
    }

    /// One who fails keeps the others from nothing.
    internal override void Tell(PbObj message)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Listeners))
            try { listener((T)message); }
            catch (Exception exception) { MLog.Exception(exception, typeof(T).Name); }
    }
}
