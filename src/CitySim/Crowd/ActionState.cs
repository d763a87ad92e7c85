namespace CitySim.Crowd;

/// <summary>
/// Activity of a pedestrian. <c>Entering</c> pedestrians walk to the door of a house or bus and are then removed; <c>Driving</c> ones get
/// into their car and are then removed. <c>Waiting</c> ones stand until the game lets them go on.
/// </summary>
public enum ActionState
{
    MovingToNextTargetPoint, WaitForGreenLight, CrossingTheRoad, Idle, Talking, Sitting, ScaryRunning, Fallen, Entering, Driving, Waiting,
}
