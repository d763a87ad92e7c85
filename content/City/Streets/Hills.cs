namespace City.Streets;

/// <summary>
/// The hills behind the last street. They begin slightly below the fields, rise out of them, and are so steep at their outer edge that the
/// end of the world stays hidden.
/// </summary>
sealed class Hills(StreetPlan plan)
{
    /// <summary>Colours of the kinds of ground: short grass, meadow, groves, rock and dry grass.</summary>
    internal static readonly int[] Colors = [Paints.Grass, 0xAEC76F, 0x8BB263, 0xB9AE8E, 0xB9C07A];

    const float Below = 1.2f, Depth = 4;

    readonly Vector2 least = plan.Outline.Aggregate(Vector2.Min), most = plan.Outline.Aggregate(Vector2.Max);

    /// <summary>Returns the height in metres relative to the streets. Where the fields cover the hills, it is below them.</summary>
    internal float HeightAt(float x, float z)
    {
        var place = new Vector2(x, z);
        var away = Vector2.Max(Vector2.Max(least - place, place - most), Vector2.Zero).Length();
        // The coast stays flat, except for the headlands at both ends of the world.
        var shore = z - plan.Shore;
        var inland = Rise(shore, 50, 300);
        var hills = Rise(away, 90, 480) * (18 + 95 * Noise(x / 310, z / 310) + 22 * Noise(x / 95, z / 95)) + 2 * Rise(away, 90, 130)
            * Noise(x / 37, z / 37);
        // A headland has a bluff at the water and climbs slowly behind it to an uneven crest.
        var headland = (50 * Rise(shore, -45, 40) + (40 + 70 * Noise(x / 130 + 3, z / 130)) * Rise(shore, 0, 260)) * Rise(away, 760, 890);
        return hills * inland + headland - float.Lerp(Below, Depth, Rise(-shore, 0, 12));
    }

    /// <summary>Returns the height of the coarsest mesh, which is drawn for distant hills.</summary>
    internal float HeightFromAfar(float x, float z)
    {
        const float grid = LandCell.Step * 16;
        var (column, row) = (MathF.Floor(x / grid), MathF.Floor(z / grid));
        var (right, up) = (x / grid - column, z / grid - row);
        var (near, far) = (At(0, 0), At(1, 1));
        return right > up ? near + (At(1, 0) - near) * right + (far - At(1, 0)) * up
            : near + (At(0, 1) - near) * up + (far - At(0, 1)) * right;

        float At(int east, int north) => HeightAt((column + east) * grid, (row + north) * grid);
    }

    internal byte GroundAt(float x, float z)
    {
        var slope = MathF.Max(MathF.Abs(HeightAt(x + 2, z) - HeightAt(x - 2, z)), MathF.Abs(HeightAt(x, z + 2) - HeightAt(x, z - 2))) / 4;
        return (byte)(slope > 0.75f ? 3 : IsGrove(x, z) ? 2 : HeightAt(x, z) + 40 * Noise(x / 50, z / 50) > 88 ? 4
            : Noise(x / 60 + 9, z / 60) > 0.55f ? 1 : 0);
    }

    /// <summary>Returns true where trees stand close together.</summary>
    internal static bool IsGrove(float x, float z) => Noise(x / 85 + 40, z / 85) + 0.35f * Noise(x / 24, z / 24) > 0.98f;

    /// <summary>Returns the kind of tree that is most common at a place, so that each grove has mostly one kind.</summary>
    internal static int SortAt(float x, float z, int sorts) => (int)(Noise(x / 130 + 70, z / 130) * 997) / 97 % sorts;

    /// <summary>Returns true if a whole square is well above the fields.</summary>
    internal bool Covers(Vector2 from, Vector2 to)
    {
        for (var i = 0; i < 25; i++)
            if (HeightAt(float.Lerp(from.X, to.X, i % 5 / 4f), float.Lerp(from.Y, to.Y, i / 5 / 4f)) < 1)
                return false;
        return true;
    }

    /// <summary>Makes all cells that rise above the fields, with their column and row relative to the middle of the city.</summary>
    internal IEnumerable<(int X, int Z, LandCell Cell)> MakeCells()
    {
        var edge = GroundSolids.EdgeOf(plan);
        var last = (int)MathF.Ceiling(edge / LandCell.Size);
        return Enumerable.Range(0, 4 * last * last).AsParallel().AsOrdered()
            .Select(i => (X: i % (2 * last) - last, Z: i / (2 * last) - last))
            .Where(place => Rises(place.X, place.Z)).Select(place => (place.X, place.Z, LandCell.Make((x, z) =>
            {
                var (east, north) = (place.X * LandCell.Size + x, place.Z * LandCell.Size + z);
                return (HeightAt(east, north), GroundAt(east, north));
            }))).ToArray();
    }

    bool Rises(int x, int z)
    {
        for (var i = 0; i < 17 * 17; i++)
            if (HeightAt((x + i % 17 / 16f) * LandCell.Size, (z + i / 17 / 16f) * LandCell.Size) > 0)
                return true;
        return false;
    }

    static float Rise(float value, float from, float to)
    {
        var share = Math.Clamp((value - from) / (to - from), 0, 1);
        return share * share * (3 - 2 * share);
    }

    /// <summary>Returns smooth noise from 0 to 1.</summary>
    static float Noise(float x, float z)
    {
        var (column, row) = (MathF.Floor(x), MathF.Floor(z));
        var (right, up) = (Rise(x - column, 0, 1), Rise(z - row, 0, 1));
        return float.Lerp(float.Lerp(At(0, 0), At(1, 0), right), float.Lerp(At(0, 1), At(1, 1), right), up);

        float At(int east, int north)
        {
            var mixed = unchecked((uint)((int)column + east) * 0x9E3779B1u ^ (uint)((int)row + north) * 0x85EBCA77u);
            mixed = unchecked((mixed ^ mixed >> 15) * 0x2C1B3C6Du);
            return ((mixed ^ mixed >> 13) & 0xFFFF) / 65535f;
        }
    }
}
