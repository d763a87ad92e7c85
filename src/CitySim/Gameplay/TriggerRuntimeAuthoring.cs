namespace CitySim.Gameplay;

/// <summary>A trigger of the usual size. It always has the data of a scene, whose name may be empty.</summary>
public sealed class TriggerRuntimeAuthoring : TriggerAuthoringBase
{
    protected override void Bake(EntityWorld city, Entity made)
    {
        base.Bake(city, made);
        city.Add(made, new LoadSceneDataComponent(sceneName));
    }
}
