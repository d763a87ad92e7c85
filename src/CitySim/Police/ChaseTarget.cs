namespace CitySim.Police;

/// <summary>Position and velocity of the player who is chased.</summary>
public readonly record struct ChaseTarget(Vector3 Position, Vector3 Velocity)
{
    public float Speed => Velocity.Length();
}
