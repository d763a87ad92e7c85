namespace CitySim.Workshop;

/// From a lane of one arm into a lane of another. The angle is in degrees, to the right.
public readonly record struct LaneTurn(int Lane, int To, int TargetLane, float Angle)
{
    public bool IsTurn => MathF.Abs(Angle) >= TurnPlan.Straight;
}
