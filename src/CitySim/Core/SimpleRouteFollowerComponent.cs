namespace CitySim.Core;

/// <summary>
/// Moves an entity round a closed route at constant speed, in metres per second. A point is reached within AchieveDistance metres.
/// </summary>
public struct SimpleRouteFollowerComponent(float movementSpeed, float achieveDistance = 0.1f) : IComponent
{
    public int NodeIndex;
    public float MovementSpeed = movementSpeed, AchieveDistance = achieveDistance;
}
