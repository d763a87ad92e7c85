namespace Veyra.Stage.Streaming;

/// The numbers of squares in the streamed world. Columns and rows count from 1; a place on the upper edge of a square
/// belongs to it.
static class WorldTiles
{
    const int LayerShift = 27;

    internal static int CellOf(float place, int left, int width) => (int)MathF.Ceiling((place - left) / width);

    internal static int IdOf(int column, int row, int width, int layer) =>
        column + row * (StreamingSceneManager.maxHLodWidth / width) | layer << LayerShift;

    /// Of a tile.
    internal static (int Column, int Row) PlaceOf(int id)
    {
        var count = StreamingSceneManager.maxHLodWidth / StreamingSceneManager.minLayerWidth;
        var place = id & (1 << LayerShift) - 1;
        var row = (place - 1) / count;
        return (place - row * count, row);
    }
}
