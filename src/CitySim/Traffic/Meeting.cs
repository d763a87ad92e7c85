namespace CitySim.Traffic;

/// <summary>
/// Another path through the same crossroad that conflicts with this one. A car beyond <c>End</c>, in metres along the other path, is out of
/// the way. The conflict begins at <c>Start</c>, in metres along this path.
/// </summary>
public readonly record struct Meeting(int Path, float End, float Start);
