using System.Text.Json.Serialization;

namespace CitySim.Workshop;

/// <summary>Settings of a roundabout. Radii are in metres, speeds in km/h.</summary>
public sealed class RoundaboutSettings
{
    /// <summary>Least distance in metres from the ring to the beginning of a road.</summary>
    internal const float Room = 3;

    /// <summary>Whether the ring belongs to a custom segment that was a roundabout.</summary>
    [JsonInclude]
    internal bool IsConverted { get; set; }

    /// <summary>Whether the roads follow from these settings. Custom segments have a list of their ends instead.</summary>
    public bool PlacesRoads => !IsConverted;

    public RoundaboutType Type { get; set; }

    /// <summary>For two nodes per road, their distance from the road as a share of the circle.</summary>
    public float InnerBaseOffset { get; set; } = 0.05f;

    [ShowIf(nameof(PlacesRoads))]
    public int EntranceNodeCount { get; set; } = 4;

    /// <summary>Distance from each road to the next as a share of the circle; 0 if the roads are spread evenly.</summary>
    [ShowIf(nameof(PlacesRoads))]
    public float StepOffset { get; set; }

    /// <summary>Settings of single roads, counterclockwise. Roads without an entry have the usual ones.</summary>
    [ShowIf(nameof(PlacesRoads))]
    public List<RoundaboutEntrance> Entrances { get; set; } = [];

    /// <summary>
    /// Settings of the nodes in the ring, counterclockwise from the one after the first road. Nodes without an entry are in their usual
    /// place.
    /// </summary>
    public List<RingNode> InnerNodes { get; set; } = [];

    [ShowIf(nameof(PlacesRoads))]
    public float OuterRadius { get; set; } = 26;

    public float InnerRadius { get; set; } = 13;

    public int InnerLaneCount { get; set; } = 1;

    /// <summary>Width in metres of the ring's lanes; 0 for that of the roads.</summary>
    public float InnerLaneWidth { get; set; }

    public float EntranceSpeedLimit { get; set; } = 30;

    public float InnerSpeedLimit { get; set; } = 30;

    /// <summary>Priority of cars that drive into the ring. Where ways cross, the one with the greater value comes first.</summary>
    public int EntrancePathPriority { get; set; } = -1;

    /// <summary>Priority of cars in the ring.</summary>
    public int InnerPathPriority { get; set; } = 1;

    /// <summary>Rotation of the whole roundabout, as a share of the circle.</summary>
    [ShowIf(nameof(PlacesRoads))]
    public float BaseCircularOffset { get; set; }

    /// <summary>Returns a description of the first fault of a ring with this number of roads, or null.</summary>
    internal string? FindFault(int roads) =>
        roads is < 2 or > 12 ? $"can't have {roads} roads: a ring has 2 to 12"
        : !(InnerRadius > 3 && (IsConverted || OuterRadius > InnerRadius + Room) && OuterRadius < 1000)
            ? $"needs a ring of 3 m, and roads {Room} m outside of it"
        : Type == RoundaboutType.DoubleInnerNodes && !(InnerBaseOffset > 0.01f && InnerBaseOffset < 0.49f / roads)
            ? "has nodes in its ring that don't lie between its roads"
        : InnerLaneWidth is not (>= 0 and <= 10) ? "has a ring with lanes of an unsound width"
        : InnerLaneCount is < 1 or > 4 ? "has 1 to 4 lanes in its ring"
        : !(StepOffset >= 0 && StepOffset * EntranceNodeCount < 1.001f)
            || InnerNodes.Exists(static node => node.AdditiveCircularPosition is not (> -0.5f and < 0.5f))
            ? "has roads or nodes that don't fit into its circle"
        : Entrances.Exists(road => road.LaneCount is < 0 or > RoadSegmentCreator.MostLanes || !float.IsFinite(road.Offset)
            || !((IsConverted || OuterRadius + road.AdditiveOffset > InnerRadius + Room) && road.AdditiveOffset < 1000)
            || road.AdditiveRotation is not (>= -60 and <= 60) || road.DividerWidth is not (>= 0 and <= 20))
            ? $"has a road without a sound place or number of lanes: there are 0 to {RoadSegmentCreator.MostLanes}"
        : null;

    /// <summary>Returns the position of a road, as a share of the circle, and its settings.</summary>
    internal (float Place, RoundaboutEntrance Road) EntranceAt(int number)
    {
        var road = number < Entrances.Count ? Entrances[number] : new RoundaboutEntrance();
        return (BaseCircularOffset + number * (StepOffset > 0 ? StepOffset : 1f / EntranceNodeCount) + road.Offset, road);
    }
}
