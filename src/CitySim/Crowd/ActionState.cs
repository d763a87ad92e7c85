namespace CitySim.Crowd;

/// What somebody on foot is about. Who enters walks to a door, of a house, a bus or a car, and is gone.
public enum ActionState { MovingToNextTargetPoint, WaitForGreenLight, CrossingTheRoad, Idle, Talking, Sitting, ScaryRunning, Fallen, Entering }
