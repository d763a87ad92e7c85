namespace Veyra.Stage.Entities;

/// <summary>An entity of the game world. Its behaviour is implemented by its components.</summary>
public abstract class BaseEntity : Behaviour, ICompOwner
{
    protected CompCollection? comps;

    public BaseData? BaseData { get; protected set; }

    public virtual CompCollection? Comps => comps;

    public abstract EntitySyncType EntitySyncType { get; }

    public abstract ulong GetId();

    /// <summary>Returns whether both are the same entity. A local and a network entity may have the same ID.</summary>
    public bool IsSameEntity(BaseEntity other) => GetId() == other.GetId() && EntitySyncType == other.EntitySyncType;
}
