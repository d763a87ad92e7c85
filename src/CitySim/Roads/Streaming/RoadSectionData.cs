namespace CitySim.Roads.Streaming;

/// Where a section of the roads lies, which numbers its paths have, and on whose entity all sections of a city are named.
public readonly record struct RoadSectionData(Vector3 Position, int FirstPath, int PathCount)
{
    internal bool Has(int path) => path >= FirstPath && path < FirstPath + PathCount;
}
