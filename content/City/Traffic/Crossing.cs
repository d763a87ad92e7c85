namespace City.Traffic;

/// Where a path meets another, in the path's own segment of this index.
readonly record struct Crossing(int Path, Vector3 Point, int Segment);
