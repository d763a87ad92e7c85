namespace CitySim.Roads.Records;

/// Where a path meets another, in the path's own segment of this index.
public readonly record struct Crossing(int Path, Vector3 Point, int Segment);
