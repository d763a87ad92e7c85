using CitySim.Workshop.Grounds;

namespace Veyra.Play.Workshop.Grounds;

/// A place to try things out, what one can set before it opens, and who makes it. The grid has nobody: it is a field to work on.
sealed record GroundKind(string Name, Type Settings, Type? Ground)
{
    internal static readonly GroundKind[] All =
    [
        new("Grid of roads", typeof(RoadGridSettings), null),
        new("Square full of people", typeof(CrowdSquareSettings), typeof(CrowdGround)),
        new("Rows of cars", typeof(CarRowsSettings), typeof(CarsGround)),
        new("Track with ramps", typeof(TrackSettings), typeof(TrackGround)),
        new("The city alone", typeof(StreamingSettings), typeof(CityGround)),
    ];
}
