namespace Veyra.Stage.Entities;

/// Anything in the world with a behaviour of its own. Its components do the work.
public abstract class BaseEntity : Behaviour, ICompOwner
{
    protected CompCollection? comps;

    public BaseData? BaseData { get; protected set; }

    public virtual CompCollection? Comps => comps;

    public abstract EntitySyncType EntitySyncType { get; }

    public abstract ulong GetId();

    /// A local and a net entity of the same number are two.
    public bool IsSameEntity(BaseEntity other) => GetId() == other.GetId() && EntitySyncType == other.EntitySyncType;
}
