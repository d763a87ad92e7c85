namespace Veyra.Server;

/// Where the city has a thing. The turn is in degrees.
sealed record ThingPlace(int Kind, float X, float Y, float Z, float Turn);
