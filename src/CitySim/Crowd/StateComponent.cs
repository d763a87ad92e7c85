namespace CitySim.Crowd;

/// What somebody does now, since when, and until when, if that has an end of its own.
public struct StateComponent(ActionState state, double until = double.PositiveInfinity) : IComponent
{
    public ActionState ActionState = state;
    public double Since = Time.Now, Until = until;

    public readonly bool IsWalking => ActionState is ActionState.MovingToNextTargetPoint or ActionState.CrossingTheRoad
        or ActionState.ScaryRunning or ActionState.Entering;

    /// He holds a place that others can't take.
    public readonly bool Stays => ActionState is ActionState.Sitting or ActionState.Idle;
}
