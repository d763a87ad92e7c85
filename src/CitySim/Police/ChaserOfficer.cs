namespace CitySim.Police;

/// The policeman of a patrol car, while he is out of it. Without one, somebody has taken it from him.
public struct ChaserOfficer(ChasingCarBehaviour? car) : IComponent
{
    public readonly ChasingCarBehaviour? Car = car;

    /// Since when the player has been told that this one has got to him.
    internal double ReachedAt = double.MaxValue;

    /// Until when he lies there at least who has died; 0 for all others.
    internal double LiesUntil;
}
