namespace City.Places;

/// <summary>
/// A house with a name and a door that players can visit. <c>Heading</c> is the direction in degrees in which one enters.
/// </summary>
sealed record Place(int Id, PlaceKind Kind, string Name, int House, Vector3 Door, float Heading);
