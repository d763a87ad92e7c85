using System.Collections.Concurrent;
using Veyra.Protocol;

namespace Veyra.Base.Network;

/// <summary>The listeners of one type of message that the server sends without a request.</summary>
abstract class PushListeners
{
    static readonly ConcurrentDictionary<(byte Module, ushort Number), PushListeners> all = [];

    /// <summary>Returns the listeners of a message, or null if there are none and the message needn't be read. Thread-safe.</summary>
    internal static PushListeners? Find(byte module, ushort number) => all.GetValueOrDefault((module, number));

    internal static PushListeners<T> Of<T>(Command<T> push) where T : class, PbObj, new() =>
        (PushListeners<T>)all.GetOrAdd(((byte)push.Module, push.Number), static _ => new PushListeners<T>());

    /// <summary>Reads a message. Called on the connection's thread.</summary>
    internal abstract void Read(PbObjPool pool, in MessageHeader header, ReadOnlySpan<byte> body);

    internal abstract void Tell(PbObj message);
}

sealed class PushListeners<T> : PushListeners where T : class, PbObj, new()
{
    internal Action<T>? Listeners { get; set; }

    /// <summary>Listener that is called on the connection's thread. The message object is reused for the next message.</summary>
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

    /// <summary>Calls all listeners, even if one of them throws.</summary>
    internal override void Tell(PbObj message)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Listeners))
            try { listener((T)message); }
            catch (Exception exception) { MLog.Exception(exception, typeof(T).Name); }
    }
}
