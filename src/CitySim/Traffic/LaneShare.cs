namespace CitySim.Traffic;

/// The part of a way to a place, or from it, on which a car is still, or already, in a lane. Metres along the way itself; those
/// along the lane's path are more by the shift.
public readonly record struct LaneShare(int Lane, float From, float To, float Shift);
