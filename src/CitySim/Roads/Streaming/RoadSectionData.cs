namespace CitySim.Roads.Streaming;

/// <summary>Position of a road section, and the ranges of numbers that its paths and its places on the pavement have.</summary>
public readonly record struct RoadSectionData(Vector3 Position, int FirstPath, int PathCount, int FirstPavement, int PavementCount)
{
    internal bool HasPath(int path) => path >= FirstPath && path < FirstPath + PathCount;

    internal bool HasPavement(int node) => node >= FirstPavement && node < FirstPavement + PavementCount;
}
