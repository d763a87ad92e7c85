using System.Numerics;

namespace Core.Ways;

/// <summary>All walkable areas at a certain time. The mesh is immutable, so any number of threads can search it.</summary>
public sealed class WayMesh
{
    internal const int Nowhere = -1;

    /// <summary>Maximum distance in metres between a place and the walkable ground that is found for it.</summary>
    const float Reach = 6;

    internal static readonly WayMesh Empty = new(Array.Empty<WayTile>());

    readonly WayTile[] tiles;
    readonly Dictionary<(int, int), int> slots = [];
    readonly int[] firsts;

    internal WayMesh(IEnumerable<WayTile> tiles)
    {
        this.tiles = [.. tiles];
        firsts = new int[this.tiles.Length];
        for (var slot = 0; slot < this.tiles.Length; slot++)
        {
            slots[(this.tiles[slot].Column, this.tiles[slot].Row)] = slot;
            firsts[slot] = AreaCount;
            AreaCount += this.tiles[slot].Areas.Length;
        }
    }

    /// <summary>Creates a mesh without obstacles.</summary>
    public WayMesh(IEnumerable<WayGround> grounds) : this(grounds.Select(static ground => new WayTile(ground, [])))
    {
    }

    public bool IsEmpty => tiles.Length == 0;

    internal int AreaCount { get; }

    internal WayTile[] Tiles => tiles;

    /// <summary>Finds a way on foot. Gives up after <paramref name="mostSteps"/> steps and returns the best way so far.</summary>
    public Way Find(Vector3 from, Vector3 to, int mostSteps = 20_000) => WaySearch.OfThisThread.Find(this, from, to, mostSteps);

    /// <summary>Returns the nearest place where a person can stand, or false if there is none nearby.</summary>
    public bool TryNearest(Vector3 place, out Vector3 nearest)
    {
        nearest = default;
        if (!Nearest(place, out var at, out var area))
            return false;
        nearest = Lift(at, area);
        return true;
    }

    /// <summary>Returns the height of the ground in metres, or null if nobody can walk there.</summary>
    public float? HeightAt(float x, float z) =>
        At((int)MathF.Floor(x * WayGround.CellsPerMetre), (int)MathF.Floor(z * WayGround.CellsPerMetre)) is var area && area != Nowhere
            ? HeightOf(area) / 100f : null;

    /// <summary>Returns whether people can walk in a straight line between both places.</summary>
    public bool IsFree(Vector3 from, Vector3 to)
    {
        var start = ToCells(from);
        var end = ToCells(to);
        var (x, z) = ((int)MathF.Floor(start.X), (int)MathF.Floor(start.Y));
        var endX = (int)MathF.Floor(end.X);
        var endZ = (int)MathF.Floor(end.Y);
        var way = end - start;
        var stepX = Math.Sign(way.X);
        var stepZ = Math.Sign(way.Y);
        var perX = MathF.Abs(1 / way.X);
        var perZ = MathF.Abs(1 / way.Y);
        var nextX = way.X == 0 ? float.MaxValue : (stepX > 0 ? x + 1 - start.X : start.X - x) * perX;
        var nextZ = way.Y == 0 ? float.MaxValue : (stepZ > 0 ? z + 1 - start.Y : start.Y - z) * perZ;
        var last = At(x, z);
        for (var left = Math.Abs(endX - x) + Math.Abs(endZ - z); left > 0 && last != Nowhere; left--)
        {
            if (nextX < nextZ)
            {
                x = x + stepX;
                nextX = nextX + perX;
            }
            else
            {
                z = z + stepZ;
                nextZ = nextZ + perZ;
            }
            var next = At(x, z);
            if (next == Nowhere || !IsStep(last, next))
                return false;
            last = next;
        }
        return last != Nowhere;
    }

    internal static Vector2 ToCells(Vector3 place) => new Vector2(place.X, place.Z) * WayGround.CellsPerMetre;

    internal Vector3 Lift(Vector2 cells, int area) =>
        new(cells.X / WayGround.CellsPerMetre, HeightOf(area) / 100f, cells.Y / WayGround.CellsPerMetre);

    internal int HeightOf(int area) => tiles[area >> 16].Areas[area & ushort.MaxValue].Height;

    /// <summary>Returns a consecutive index of an area, starting at 0.</summary>
    internal int IndexOf(int area) => firsts[area >> 16] + (area & ushort.MaxValue);

    /// <summary>Returns the rectangle of an area in cells of the world.</summary>
    internal (int MinX, int MinZ, int MaxX, int MaxZ) BoxOf(int area)
    {
        var tile = tiles[area >> 16];
        var box = tile.Areas[area & ushort.MaxValue];
        var x = tile.Column * WayGround.Cells;
        var z = tile.Row * WayGround.Cells;
        return (x + box.MinX, z + box.MinZ, x + box.MaxX, z + box.MaxZ);
    }

    internal bool IsStep(int area, int next) => area == next || Math.Abs(HeightOf(area) - HeightOf(next)) <= WayGround.Step;

    /// <summary>
    /// Returns the area at a cell of the world. The upper half of the number is its tile, the lower half its index within the tile.
    /// </summary>
    internal int At(int x, int z)
    {
        // Shifting rounds down, also for negative numbers.
        if (!slots.TryGetValue((x >> 8, z >> 8), out var slot))
            return Nowhere;
        var area = tiles[slot].At(x & WayGround.Cells - 1, z & WayGround.Cells - 1);
        return area == WayTile.None ? Nowhere : slot << 16 | area;
    }

    /// <summary>Adds all areas that can be entered directly from this one.</summary>
    internal void Neighbours(int area, List<int> found)
    {
        var (minX, minZ, maxX, maxZ) = BoxOf(area);
        AddColumn(minX - 1);
        AddColumn(maxX);
        AddRow(minZ - 1);
        AddRow(maxZ);

        void AddColumn(int x)
        {
            for (var z = minZ; z < maxZ;)
            {
                var next = At(x, z);
                if (next != Nowhere && IsStep(area, next))
                    found.Add(next);
                z = next == Nowhere ? z + 1 : BoxOf(next).MaxZ;
            }
        }

        void AddRow(int z)
        {
            for (var x = minX; x < maxX;)
            {
                var next = At(x, z);
                if (next != Nowhere && IsStep(area, next))
                    found.Add(next);
                x = next == Nowhere ? x + 1 : BoxOf(next).MaxX;
            }
        }
    }

    /// <summary>Searches the cells in rings around the place, until no farther ring can contain a nearer cell.</summary>
    internal bool Nearest(Vector3 place, out Vector2 nearest, out int area)
    {
        var start = ToCells(place);
        var (x, z) = ((int)MathF.Floor(start.X), (int)MathF.Floor(start.Y));
        nearest = start;
        area = At(x, z);
        if (area != Nowhere)
            return true;
        var least = float.MaxValue;
        for (var ring = 1; ring <= Reach * WayGround.CellsPerMetre && (ring - 1f) * (ring - 1) < least; ring++)
            for (var side = -ring; side <= ring; side++)
                foreach (var (nearX, nearZ) in (ReadOnlySpan<(int, int)>)[(x + side, z - ring), (x + side, z + ring), (x - ring, z + side),
                    (x + ring, z + side)])
                {
                    var there = At(nearX, nearZ);
                    if (there == Nowhere)
                        continue;
                    var middle = new Vector2(nearX + 0.5f, nearZ + 0.5f);
                    if (Vector2.DistanceSquared(middle, start) is var distance && distance < least)
                    {
                        least = distance;
                        nearest = middle;
                        area = there;
                    }
                }
        return area != Nowhere;
    }
}
