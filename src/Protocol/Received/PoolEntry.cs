/*
 * Ties a pooled message to its state, which PbObjPool changes under its lock.
 */
namespace Veyra.Protocol;

public sealed class PoolEntry(Message message)
{
    public Message Message { get; } = message;

    public PbObjState State { get; internal set; }

    /// <summary>
    /// Null if the data has another type, such as ErrorData.
    /// </summary>
    public T? GetData<T>() where T : class, PbObj => Message.Data as T;
}
