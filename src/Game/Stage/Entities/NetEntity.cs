namespace Veyra.Stage.Entities;

/// An entity that the server knows. Who spawned it also initialises, ticks and disposes it.
public abstract class NetEntity : BaseEntity
{
    public ulong NetId { get; private set; }

    public abstract EntityType EntityType { get; }

    /// From the start of Init on, so that it is ticked while it still loads.
    public bool IsInit { get; private set; }

    public bool IsDisposed { get; private set; }

    /// Somebody holds it up; its own frame stands still meanwhile.
    public bool IsSceneObjHoldingUp { get; set; }

    /// 0 near, 1 further away, 2 far.
    public int DistanceLevel { get; set; }

    public override EntitySyncType EntitySyncType => EntitySyncType.NetEntity;

    public override ulong GetId() => NetId;

    /// Once; a second call does nothing.
    public async Task Init(BaseData data)
    {
        if (IsInit)
            return;
        IsInit = true;
        IsDisposed = false;
        await OnInit(data);
        OnInitiated();
    }

    /// The registry refuses 0 and a number that is taken; the entity keeps it anyway.
    public void SetNetId(ulong netId)
    {
        NetEntityManager.Unregister(this);
        NetId = netId;
        NetEntityManager.Register(this);
    }

    public void Tick(float deltaTime)
    {
        if (!IsInit || IsSceneObjHoldingUp)
            return;
        comps!.Updates(deltaTime);
        OnUpdate(deltaTime);
    }

    public void FixedTick()
    {
        if (!IsInit)
            return;
        comps!.FixedUpdates();
        OnFixedUpdate();
    }

    public void LateTick()
    {
        if (!IsInit)
            return;
        comps!.LateUpdateComps();
        OnLateUpdate();
    }

    public void LateFixedTick()
    {
        if (!IsInit)
            return;
        comps!.LateFixedUpdateComps();
        OnLateFixedUpdate();
    }

    public void Dispose()
    {
        if (IsDisposed)
            return;
        OnDispose();
        comps!.Dispose();
        NetEntityManager.Unregister(this);
        IsInit = false;
        IsDisposed = true;
        DestroyFunc(Object);
    }

    protected override void Awake()
    {
        comps = CompCollection.Create();
        OnCreate();
    }

    protected override void Start() => OnStart();

    protected virtual Task OnInit(BaseData data) => Task.CompletedTask;

    protected virtual void OnInitiated() { }

    protected virtual void OnCreate() { }

    protected virtual void OnStart() { }

    protected virtual void OnDispose() { }

    protected virtual void OnUpdate(float deltaTime) { }

    protected virtual void OnFixedUpdate() { }

    protected virtual void OnLateUpdate() { }

    protected virtual void OnLateFixedUpdate() { }

    protected virtual void DestroyFunc(SceneObject sceneObject) => sceneObject.Destroy();
}
