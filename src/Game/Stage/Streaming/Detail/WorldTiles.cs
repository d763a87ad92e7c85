namespace Veyra.Stage.Streaming;

/// <summary>
/// Calculates the IDs of squares in the streamed world. Columns and rows start at 1. A position on the upper edge of a square belongs to
/// that square.
/// </summary>
static class WorldTiles
{
    const int LayerShift = 27;

    internal static int CellOf(float place, int left, int width) => (int)MathF.Ceiling((place - left) / width);

    internal static int IdOf(int column, int row, int width, int layer) =>
        column + row * (StreamingSceneManager.maxHLodWidth / width) | layer << LayerShift;

    /// <summary>Returns the column and row of a tile, starting at 0.</summary>
    internal static (int Column, int Row) PlaceOf(int id)
    {
        var count = StreamingSceneManager.maxHLodWidth / StreamingSceneManager.minLayerWidth;
        var place = id & (1 << LayerShift) - 1;
        var row = (place - 1) / count;
        return (place - row * count, row);
    }
}
