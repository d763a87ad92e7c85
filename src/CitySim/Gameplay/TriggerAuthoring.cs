using Engine.Physics;

namespace CitySim.Gameplay;

/// <summary>A trigger with the size of its object's <see cref="BoxCollider"/>, if there is one.</summary>
public sealed class TriggerAuthoring : TriggerAuthoringBase
{
    protected override void Bake(EntityWorld city, Entity made)
    {
        base.Bake(city, made);
        if (hasScene && sceneName != "")
            city.Add(made, new LoadSceneDataComponent(sceneName));
        if (Object.Get<BoxCollider>() is not { } box)
            return;
        box.IsTrigger = true;
        city.Write<TriggerComponent>(made).Size = box.Size * Collider.ScaleOf(Transform.World);
        city.Write<LocalTransform>(made).Position = Transform.ToWorld(box.Center);
    }
}
