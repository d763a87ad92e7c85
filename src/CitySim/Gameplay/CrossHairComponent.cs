namespace CitySim.Gameplay;

/// On the entity that shows where the player aims. Its scale is that of whoever is caught.
public struct CrossHairComponent : IComponent
{
    public float TargetScale;
}
