namespace CitySim.Traffic;

/// <summary>
/// The part of a path to or from a parking place or stop on which the car is still in a lane. From and To are metres along the path itself;
/// add Shift for metres along the lane's path.
/// </summary>
public readonly record struct LaneShare(int Lane, float From, float To, float Shift);
