namespace CitySim.Crowd;

/// What somebody does now, and until when, if that has an end of its own.
public struct StateComponent(ActionState state, double until = double.PositiveInfinity) : IComponent
{
    public ActionState ActionState = state;
    public double Until = until;

    public readonly bool IsWalking => ActionState is ActionState.MovingToNextTargetPoint or ActionState.CrossingTheRoad
        or ActionState.ScaryRunning;

    public readonly bool IsOnRoad => ActionState is ActionState.CrossingTheRoad;
}
