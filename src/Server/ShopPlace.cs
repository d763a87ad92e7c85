namespace Veyra.Server;

/// Somewhere in the city something is sold: where one stands who is served.
sealed record ShopPlace(int Shop, float X, float Y, float Z);
