using CitySim.Roads.Records;

namespace CitySim.Roads.Baking;

/// <summary>Identifies one lane of a traffic node.</summary>
readonly record struct Lane(int Node, LaneSide Side, int Index)
{
    /// <summary>Returns the lane where a path begins.</summary>
    internal static Lane StartOf(LanePath path) => new(path.SourceNode, path.SourceSide, path.SourceLane);
}
