using CitySim.Roads.Records;

namespace CitySim.Roads.Baking;

/// Names one lane of a node.
readonly record struct Lane(int Node, LaneSide Side, int Index)
{
    /// Where a path begins.
    internal static Lane StartOf(LanePath path) => new(path.SourceNode, path.SourceSide, path.SourceLane);
}
