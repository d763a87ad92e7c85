namespace CitySim.Gameplay;

/// <summary>Component that makes its object a trigger of the simulated city, for as long as the object exists.</summary>
public sealed class TriggerRuntimeAuthoring : Behaviour
{
    public TriggerType triggerType;

    /// <summary>If true, the player is asked before the trigger acts.</summary>
    public bool isManual = true;

    public bool availablebyDefault;

    /// <summary>Scene to load, for triggers of that type.</summary>
    public string sceneName = "";

    EntityWorld? world;
    Entity entity;

    /// <summary>The city may be loaded later than the object.</summary>
    protected override void Update()
    {
        if (world == DefaultWorldUtils.DefaultWorld)
            return;
        world = DefaultWorldUtils.DefaultWorld;
        if (world == null)
            return;
        entity = world.Create();
        world.Add(entity, new TriggerComponent(triggerType, isManual, isClosed: !availablebyDefault));
        world.Add(entity, new LoadSceneDataComponent(sceneName));
        world.Add(entity, new LocalTransform(Transform.Position, Transform.Rotation));
    }

    protected override void OnDestroy()
    {
        if (world != null && world == DefaultWorldUtils.DefaultWorld && world.Exists(entity))
            world.Destroy(entity);
    }
}
