namespace CitySim.Workshop;

public enum RoadSegmentType
{
    DefaultCrossRoad,
    TurnRoad,
    StraightRoad,

    /// <summary>A crossroad at which two of the roads have their own lane count.</summary>
    MergeCrossRoad,
    MergeStraightRoad,

    /// <summary>A crossroad at which two of the roads are one-way and have their own lane count.</summary>
    MergeCrossRoadToOneWayRoad,
    OneWayStraight,
    OneWayTurn,

    /// <summary>A road along a line that was drawn by hand.</summary>
    CustomStraightRoad,

    /// <summary>A junction with ends that were placed by hand.</summary>
    CustomSegment,
    Roundabout,
}
