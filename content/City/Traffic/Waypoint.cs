namespace City.Traffic;

/// A speed limit of 0 means that of the city.
readonly record struct Waypoint(Vector3 Position, float SpeedLimit = 0, bool IsSpawn = false, bool IsBackwards = false, TrafficGroups? Groups = null);
