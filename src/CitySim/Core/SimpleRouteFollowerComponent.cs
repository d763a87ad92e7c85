namespace CitySim.Core;

/// On something that moves round a loop of points at its own pace. Metres and seconds.
public struct SimpleRouteFollowerComponent(float movementSpeed, float achieveDistance = 0.1f) : IComponent
{
    public int NodeIndex;
    public float MovementSpeed = movementSpeed, AchieveDistance = achieveDistance;
}
