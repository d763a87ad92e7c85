namespace Veyra.Server;

/// <summary>The place of a usable thing. The turn is in degrees.</summary>
sealed record ThingPlace(int Kind, float X, float Y, float Z, float Turn);
