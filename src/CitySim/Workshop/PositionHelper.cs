namespace CitySim.Workshop;

/// <summary>Aligns objects with a grid of tiles.</summary>
public static class PositionHelper
{
    /// <summary>Moves an object so that it covers whole tiles. <paramref name="size"/> is its size in tiles. The height stays.</summary>
    public static Vector3 RoundPositionToTile(Vector3 position, int size, float tileSize)
    {
        var middle = (size - 1) * tileSize / 2;
        return new Vector3(MathF.Round((position.X - middle) / tileSize) * tileSize + middle, position.Y,
            MathF.Round((position.Z - middle) / tileSize) * tileSize + middle);
    }
}
