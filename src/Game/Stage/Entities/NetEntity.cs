namespace Veyra.Stage.Entities;

/// <summary>An entity that also exists on the server. The code that creates it must also initialise, update and dispose it.</summary>
public abstract class NetEntity : BaseEntity
{
    public ulong NetId { get; private set; }

    public abstract EntityType EntityType { get; }

    /// <summary>Whether the initialisation has started. The entity is then updated, even if it is still loading.</summary>
    public bool IsInit { get; private set; }

    public bool IsDisposed { get; private set; }

    /// <summary>Whether a character is holding the object up. It isn't updated in the meantime.</summary>
    public bool IsSceneObjHoldingUp { get; set; }

    /// <summary>Distance from the local player: 0 for near, 1 for medium, 2 for far.</summary>
    public int DistanceLevel { get; set; }

    public override EntitySyncType EntitySyncType => EntitySyncType.NetEntity;

    public override ulong GetId() => NetId;

    /// <summary>Initialises the entity. Further calls have no effect.</summary>
    public async Task Init(BaseData data)
    {
        if (IsInit)
            return;
        IsInit = true;
        IsDisposed = false;
        await OnInit(data);
        OnInitiated();
    }

    /// <summary>Sets the ID. If it is 0 or already in use, the entity isn't registered.</summary>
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
