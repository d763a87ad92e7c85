namespace CitySim.Roads.Streaming;

/// Where a section of the roads lies, and which numbers its paths have, and its places on the pavement. One entity names all sections of
/// a city.
public readonly record struct RoadSectionData(Vector3 Position, int FirstPath, int PathCount, int FirstPavement, int PavementCount)
{
    internal bool HasPath(int path) => path >= FirstPath && path < FirstPath + PathCount;

    internal bool HasPavement(int node) => node >= FirstPavement && node < FirstPavement + PavementCount;
}
