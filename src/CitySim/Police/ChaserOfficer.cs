using Core.Ways;

namespace CitySim.Police;

/// The policeman of a patrol car, while he is out of it.
public struct ChaserOfficer(ChasingCarBehaviour car) : IComponent
{
    public readonly ChasingCarBehaviour Car = car;

    /// Where he walks, and the corner that comes next.
    internal Way Way = Way.None;
    internal Task<Way>? Search;
    internal int Corner;
    internal double SearchesAt;

    /// Since when he has been within reach of the player.
    internal double ReachedAt = double.MaxValue;
}
