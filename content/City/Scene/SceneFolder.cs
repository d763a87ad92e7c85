namespace City.Scene;

/// Names in the folder of a streamed scene. The world is a square around the origin, cut into tiles of 64 m; nodes of the
/// quadtree over them are numbered by column, row and layer, layer 1 being the whole world.
static class SceneFolder
{
    internal const string Root = "Scene/City";
    internal const int TileSize = 64;

    /// Layers above this one are never drawn.
    internal const int FirstDrawnLayer = 5;

    internal static string Mesh(string stem) => $"{Root}/Mesh/{stem}.asset";

    internal static string Material(string stem) => $"{Root}/Material/{stem}.mat";

    /// The layer of the tiles.
    internal static int LastLayer(int worldSize) => (int)MathF.Log2(worldSize / TileSize) + 1;

    /// A place on a node's upper edge belongs to that node.
    internal static int NodeAt(float x, float z, int worldSize, int layer)
    {
        var count = 1 << layer - 1;
        var width = (float)worldSize / count;
        var (column, row) = (CellOf(x), CellOf(z));
        return column + row * count | layer << 27;

        int CellOf(float place) => Math.Clamp((int)MathF.Ceiling((place + worldSize / 2f) / width), 1, count);
    }
}
