using Core.Ways;

namespace Veyra.Server;

/// Where people come on foot. Some yards have houses all round.
sealed class WalkedGround(IEnumerable<WayGround> grounds)
{
    /// Metres that somebody reaches up or down.
    const float Height = 0.6f;

    readonly Dictionary<(int, int), short[]> tiles = grounds.ToDictionary(static ground => (ground.Column, ground.Row), static ground => ground.Heights);

    /// Within so many metres. Without any ground, all is open.
    internal bool IsNear(Vector3 place, float metres)
    {
        const float cell = 1f / WayGround.CellsPerMetre;
        if (tiles.Count == 0)
            return true;
        for (var z = -metres; z <= metres; z += cell)
            for (var x = -metres; x <= metres; x += cell)
                if (MathF.Abs(HeightAt(place.X + x, place.Z + z) - place.Y) < Height)
                    return true;
        return false;
    }

    float HeightAt(float x, float z)
    {
        var (column, row) = ((int)MathF.Floor(x / WayGround.Size), (int)MathF.Floor(z / WayGround.Size));
        if (!tiles.TryGetValue((column, row), out var heights))
            return float.NaN;
        var cell = (int)((z - row * WayGround.Size) * WayGround.CellsPerMetre) * WayGround.Cells + (int)((x - column * WayGround.Size) * WayGround.CellsPerMetre);
        return heights[cell] == WayGround.Closed ? float.NaN : heights[cell] / 100f;
    }
}
