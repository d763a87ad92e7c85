namespace CitySim.Roads.Records;

/// <summary>A point where another path meets this one. <c>Segment</c> is the index of this path's segment at that point.</summary>
public readonly record struct Crossing(int Path, Vector3 Point, int Segment);
