namespace Veyra.Server;

/// <summary>The place in the city where customers of a shop stand.</summary>
sealed record ShopPlace(int Shop, float X, float Y, float Z);
