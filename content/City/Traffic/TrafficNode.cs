namespace City.Traffic;

/// The end of a road at a crossroad, a place to park, or a stop. Its heading points away from the crossroad. Right lanes
/// lead into the crossroad, left lanes away from it; lane 0 lies next to the middle of the road.
sealed record TrafficNode(
    int Id, Vector3 Position, float Heading, int Crossroad, TrafficNodeType Type, int RightLanes, int LeftLanes,
    int LightGroup = -1, LaneSide LightSide = LaneSide.Right, bool IsOneWay = false, bool IsEndOfOneWay = false, bool HasCrosswalk = false,
    float LaneWidth = Road.LaneWidth, float ChanceToSpawn = 1, float Weight = 1);
