namespace City.Places;

/// Somewhere to go: a house with a name and a door. Heading is that of who enters.
sealed record Place(int Id, PlaceKind Kind, string Name, int House, Vector3 Door, float Heading);
