namespace CitySim.Gameplay;

/// The crosshair may jump to its owner, and is so large then.
public struct PlayerTargetComponent(float scaleRadius) : IComponent
{
    public float ScaleRadius = scaleRadius;
}
