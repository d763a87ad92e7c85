namespace CitySim.Workshop;

public enum RoadSegmentType
{
    DefaultCrossRoad,
    TurnRoad,
    StraightRoad,

    /// Two of its roads have a number of lanes of their own.
    MergeCrossRoad,
    MergeStraightRoad,

    /// Those two are one-way.
    MergeCrossRoadToOneWayRoad,
    OneWayStraight,
    OneWayTurn,

    /// Along a line that somebody has drawn.
    CustomStraightRoad,

    /// With ends that stand where somebody has put them.
    CustomSegment,
    Roundabout,
}
