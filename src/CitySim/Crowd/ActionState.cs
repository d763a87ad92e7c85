namespace CitySim.Crowd;

/// What somebody on foot is about.
public enum ActionState { MovingToNextTargetPoint, WaitForGreenLight, CrossingTheRoad, Idle, Talking, Sitting, ScaryRunning, Fallen }
