using CitySim.Core;

namespace CitySim.Traffic;

/// <summary>
/// A marked vehicle on one of the paths that it blocks. <c>Car</c> lists it like a car, with its speed along the path. <c>Facing</c> is 1
/// if it stands along the path, 0 across it and -1 against it.
/// </summary>
readonly record struct MarkedOnPath(int Path, CarMarker Marker, CarHashData Car, float Facing);
