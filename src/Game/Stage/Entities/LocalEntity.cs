/*
 * Base for entities that LocalEntityManager registers, ticks and disposes. Awake creates the
 * component collection, so components can be added before Init, but the tick methods do nothing
 * until Init has been called. Dispose sets the collection to null, which stops the ticks again.
 */
namespace Veyra.Stage.Entities;

/// <summary>An entity that only exists in this client.</summary>
public class LocalEntity : BaseEntity
{
    bool isInit;

    public ulong LocalId { get; private set; }

    /// <summary>ID of the network entity that created this one.</summary>
    public ulong OwnerNetId { get; set; }

    public override EntitySyncType EntitySyncType => EntitySyncType.LocalEntity;

    public override ulong GetId() => LocalId;

    /// <summary>Initialises the entity. Further calls have no effect.</summary>
    public async Task Init(object data)
    {
        if (isInit)
            return;
        // Set before the await, so that a second call during loading returns at once. The
        // components are therefore ticked while OnInit may still be running; OnInitiated marks its
        // end.
        isInit = true;
        await OnInit(data);
        OnInitiated();
    }

    public void Tick(float deltaTime) => Ticking?.UpdateComps(deltaTime);

    public void FixedTick() => Ticking?.FixedUpdateComps();

    public void LateTick() => Ticking?.LateUpdateComps();

    public void LateFixedTick() => Ticking?.LateFixedUpdateComps();

    public void Dispose()
    {
        comps?.Dispose();
        comps = null;
        // The manager takes the entity out of its dictionary before it calls Dispose, because the
        // ID is lost here.
        LocalId = 0;
        if (!IsDestroyed)
            Object.Destroy();
    }

    internal void SetLocalId(ulong id) => LocalId = id;

    protected override void Awake() => comps = CompCollection.Create();

    protected virtual Task OnInit(object data) => Task.CompletedTask;

    protected virtual void OnInitiated() { }

    CompCollection? Ticking => isInit ? comps : null;
}
