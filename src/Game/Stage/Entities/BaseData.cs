using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// <summary>The server's data about an entity.</summary>
public abstract class BaseData : IData
{
    public ulong EntityId { get; protected set; }

    public GASData? GASData { get; private set; }

    public MovementInfoData? MovementInfoData { get; private set; }

    public void TryUpdateGASData(GASProto? message) => GASData = Keep(GASData, message);

    /// <summary>
    /// Updates the movement. The record is created by the first call, even if the message has no movement, because components use it
    /// without checking for null.
    /// </summary>
    public void TryUpdateMoveInfoData(MovementProto? message)
    {
        if (MovementInfoData == null)
        {
            MovementInfoData = Create<MovementInfoData>();
            MovementInfoData.Attach(this);
        }
        if (message == null)
            return;
        MovementInfoData.UpdateData(message);
        MovementInfoData.Notify(DataSignalType.MovementInfoChanged, MovementInfoData);
    }

    protected override void OnDispose()
    {
        EntityId = 0;
        MovementInfoData?.Dispose();
        GASData?.Dispose();
        MovementInfoData = null;
        GASData = null;
    }

    /// <summary>Updates a part of the data and returns it. It is created by the first message that contains it.</summary>
    protected TData? Keep<TData, TMessage>(TData? held, TMessage? message) where TData : IData, IMirrors<TMessage>, new()
        where TMessage : class
    {
        if (message == null)
            return held;
        if (held != null)
        {
            held.UpdateData(message);
            return held;
        }
        held = Create<TData>();
        held.InitData(message);
        held.Attach(this);
        return held;
    }
}
