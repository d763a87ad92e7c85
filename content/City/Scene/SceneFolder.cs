namespace City.Scene;

/// <summary>
/// Addresses in the folder of a streamed scene. The world is a square around the origin, divided into tiles of 64 m. Nodes of the quadtree
/// above them are numbered by column, row and layer; layer 1 is the whole world.
/// </summary>
static class SceneFolder
{
    internal const string Root = "Scene/City";
    internal const int TileSize = 64;

    /// <summary>First layer that is drawn. The layers above it are too coarse.</summary>
    internal const int FirstDrawnLayer = 5;

    internal static string Mesh(string stem) => $"{Root}/Mesh/{stem}.asset";

    internal static string Material(string stem) => $"{Root}/Material/{stem}.mat";

    /// <summary>Returns the layer of the tiles.</summary>
    internal static int LastLayer(int worldSize) => (int)MathF.Log2(worldSize / TileSize) + 1;

    /// <summary>Returns the number of the node that contains a place. A place on the upper edge of a node belongs to it.</summary>
    internal static int NodeAt(float x, float z, int worldSize, int layer)
    {
        var count = 1 << layer - 1;
        var width = (float)worldSize / count;
        var (column, row) = (CellOf(x), CellOf(z));
        return column + row * count | layer << 27;

        int CellOf(float place) => Math.Clamp((int)MathF.Ceiling((place + worldSize / 2f) / width), 1, count);
    }
}
