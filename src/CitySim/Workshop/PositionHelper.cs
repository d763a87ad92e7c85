namespace CitySim.Workshop;

/// Puts things onto a grid of tiles, so that they cover whole ones.
public static class PositionHelper
{
    /// Sizes count tiles. The height stays.
    public static Vector3 RoundPositionToTile(Vector3 position, int size, float tileSize)
    {
        var middle = (size - 1) * tileSize / 2;
        return new Vector3(MathF.Round((position.X - middle) / tileSize) * tileSize + middle, position.Y,
            MathF.Round((position.Z - middle) / tileSize) * tileSize + middle);
    }
}
