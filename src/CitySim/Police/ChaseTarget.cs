namespace CitySim.Police;

/// The player, as those see him who are after him.
public readonly record struct ChaseTarget(Vector3 Position, Vector3 Velocity)
{
    public float Speed => Velocity.Length();
}
