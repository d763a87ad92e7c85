namespace CitySim.Gameplay;

/// <summary>Component that makes its object a trigger of the simulated city.</summary>
public abstract class TriggerAuthoringBase : EntityAuthoring
{
    public TriggerType triggerType;
    public TriggerInteractType triggerInteract = TriggerInteractType.Manual;
    public bool availablebyDefault;

    /// <summary>Whether the trigger loads the scene <see cref="sceneName"/>.</summary>
    public bool hasScene;

    public string sceneName = "";

    protected override void Bake(EntityWorld city, Entity made) =>
        city.Add(made, new TriggerComponent(triggerInteract, triggerType, !availablebyDefault, availablebyDefault));
}
