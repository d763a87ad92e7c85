namespace CitySim.Crowd;

/// What somebody on foot is about. Who enters walks to a door, of a house or a bus, and is gone; who drives takes a seat in his car and is
/// gone with it. Who waits does so until he is told to go on.
public enum ActionState
{
    MovingToNextTargetPoint, WaitForGreenLight, CrossingTheRoad, Idle, Talking, Sitting, ScaryRunning, Fallen, Entering, Driving, Waiting,
}
