namespace Core.Ways;

/// A rectangle of cells of about one height: from any place in it to any other one walks straight. The upper ends don't
/// belong to it. Within a tile; centimetres.
readonly record struct WayArea(short MinX, short MinZ, short MaxX, short MaxZ, short Height);
