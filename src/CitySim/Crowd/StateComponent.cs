namespace CitySim.Crowd;

/// <summary>Current activity of a person, with its start and, if it ends by itself, its end in game time.</summary>
public struct StateComponent(ActionState state, double until = double.PositiveInfinity) : IComponent
{
    public ActionState ActionState = state;
    public double Since = Time.Now, Until = until;

    public readonly bool IsWalking => ActionState is ActionState.MovingToNextTargetPoint or ActionState.CrossingTheRoad
        or ActionState.ScaryRunning or ActionState.Entering;

    /// <summary>Whether the person occupies a place that others can't take.</summary>
    public readonly bool Stays => ActionState is ActionState.Sitting or ActionState.Idle;
}
