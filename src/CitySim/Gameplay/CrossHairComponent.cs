namespace CitySim.Gameplay;

/// <summary>Marks the entity that shows where the player aims. The scale depends on the target.</summary>
public struct CrossHairComponent : IComponent
{
    public float TargetScale;
}
