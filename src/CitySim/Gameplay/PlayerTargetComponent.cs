namespace CitySim.Gameplay;

/// <summary>Marks an entity to which the crosshair snaps, and gives the size of the crosshair there.</summary>
public struct PlayerTargetComponent(float scaleRadius) : IComponent
{
    public float ScaleRadius = scaleRadius;
}
