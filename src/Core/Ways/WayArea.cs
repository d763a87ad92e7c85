namespace Core.Ways;

/// <summary>
/// A rectangle of cells with about the same height, in which people can walk straight from any place to any other. The upper limits are
/// exclusive. Coordinates are cells within the tile; the height is in centimetres.
/// </summary>
readonly record struct WayArea(short MinX, short MinZ, short MaxX, short MaxZ, short Height);
