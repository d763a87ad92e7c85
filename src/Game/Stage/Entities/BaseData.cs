using Veyra.Protocol;

namespace Veyra.Stage.Entities;

/// What the server says about an entity.
public abstract class BaseData : IData
{
    public ulong EntityId { get; protected set; }

    public GASData? GASData { get; private set; }

    public MovementInfoData? MovementInfoData { get; private set; }

    public void TryUpdateGASData(GASProto? message) => GASData = Keep(GASData, message);

    /// The record is there from the first call on, even if the message has no movement: components read it without asking.
    public void TryUpdateMoveInfoData(MovementProto? message)
    {
        if (MovementInfoData == null)
        {
            MovementInfoData = Create<MovementInfoData>();
            MovementInfoData.Attach(this);
        }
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

    /// The held part, brought up to date; a new one for the first message that has it.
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
