namespace Veyra.Stage.Entities;

/// An entity that only this game knows.
public class LocalEntity : BaseEntity
{
    bool isInit;

    public ulong LocalId { get; private set; }

    /// The net entity that made it.
    public ulong OwnerNetId { get; set; }

    public override EntitySyncType EntitySyncType => EntitySyncType.LocalEntity;

    public override ulong GetId() => LocalId;

    /// Once; a second call does nothing.
    public async Task Init(object data)
    {
        if (isInit)
            return;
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
