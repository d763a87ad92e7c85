using CitySim.Workshop.Grounds;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>
/// A type of test ground, with the classes of its settings and of its behaviour. The grid of roads has no behaviour: it opens in the road
/// editor.
/// </summary>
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
