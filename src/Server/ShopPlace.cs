namespace Veyra.Server;

/// Somewhere in the city something is sold: the middle of a room.
sealed record ShopPlace(int Shop, float X, float Y, float Z);
