namespace Veyra.Stage.Streaming;

/// <summary>Determines the tiles around a position whose colliders are needed.</summary>
public sealed class ColliderNode((int X, int Z) leftPosition, int layer, int width)
{
    /// <summary>Adds the IDs of the tiles around the position to the list. Tiles outside of the world are left out.</summary>
    public void Update(Vector2 centre, List<int> activeColliderNodes)
    {
        var reach = StreamingSceneManager.nineCollider ? 1 : 2;
        var (column, row) = (WorldTiles.CellOf(centre.X, leftPosition.X, width), WorldTiles.CellOf(centre.Y, leftPosition.Z, width));
        var count = StreamingSceneManager.maxHLodWidth / width;
        for (var z = Math.Max(row - reach, 1); z <= Math.Min(row + reach, count); z++)
            for (var x = Math.Max(column - reach, 1); x <= Math.Min(column + reach, count); x++)
                activeColliderNodes.Add(WorldTiles.IdOf(x, z, width, layer));
    }
}
