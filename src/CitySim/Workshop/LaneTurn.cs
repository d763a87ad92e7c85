namespace CitySim.Workshop;

/// <summary>A connection from a lane of one road to a lane of another. The angle is in degrees; positive is to the right.</summary>
public readonly record struct LaneTurn(int Lane, int To, int TargetLane, float Angle)
{
    public bool IsTurn => MathF.Abs(Angle) >= TurnPlan.Straight;
}
