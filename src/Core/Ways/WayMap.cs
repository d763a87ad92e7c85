using System.Numerics;

namespace Core.Ways;

/// <summary>
/// The ground on which people find their ways. Tiles can be added and removed and obstacles placed during searches. Thread-safe; the work
/// is done on the thread pool.
/// </summary>
public sealed class WayMap
{
    readonly Lock door = new(), cutting = new();
    readonly Dictionary<(int Column, int Row), WayGround> grounds = [];
    readonly Dictionary<int, Outline> blocked = [];
    readonly HashSet<(int Column, int Row)> stale = [];
    volatile WayMesh mesh = WayMesh.Empty;
    int lastBlock;

    /// <summary>The current mesh.</summary>
    public WayMesh Mesh => mesh;

    /// <summary>Adds a tile, or replaces an existing one. The task ends when ways can lead over it.</summary>
    public Task Add(WayGround ground)
    {
        lock (door)
            grounds[(ground.Column, ground.Row)] = ground;
        return Renew([(ground.Column, ground.Row)]);
    }

    /// <summary>Adds several tiles at once.</summary>
    public Task Add(IReadOnlyCollection<WayGround> more)
    {
        lock (door)
            foreach (var ground in more)
                grounds[(ground.Column, ground.Row)] = ground;
        return Renew([.. more.Select(static ground => (ground.Column, ground.Row))]);
    }

    public Task Remove(int column, int row)
    {
        lock (door)
            if (!grounds.Remove((column, row)))
                return Task.CompletedTask;
        return Renew([(column, row)]);
    }

    public Task Clear()
    {
        (int, int)[] gone;
        lock (door)
        {
            gone = [.. grounds.Keys];
            grounds.Clear();
        }
        return Renew(gone);
    }

    /// <summary>Lets ways lead round an obstacle. Returns a number for <see cref="Free"/>.</summary>
    public int Block(Outline outline)
    {
        int number;
        lock (door)
            blocked[number = ++lastBlock] = outline;
        Renew(TilesUnder(outline)).Forget();
        return number;
    }

    public void Free(int number)
    {
        Outline outline;
        lock (door)
            if (!blocked.Remove(number, out outline))
                return;
        Renew(TilesUnder(outline)).Forget();
    }

    /// <summary>Finds a way on the ground as it is at the time of this call or later.</summary>
    public Task<Way> Find(Vector3 from, Vector3 to) => Task.Run(() =>
    {
        Cut();
        return mesh.Find(from, to);
    });

    static (int, int)[] TilesUnder(Outline outline)
    {
        var (min, max) = outline.Bounds;
        var low = (min - new Vector2(WayGround.Room)) / WayGround.Size;
        var high = (max + new Vector2(WayGround.Room)) / WayGround.Size;
        return [.. from column in Range(low.X, high.X) from row in Range(low.Y, high.Y) select (column, row)];

        static IEnumerable<int> Range(float low, float high) =>
            Enumerable.Range((int)MathF.Floor(low), (int)MathF.Floor(high) - (int)MathF.Floor(low) + 1);
    }

    Task Renew((int, int)[] cells)
    {
        lock (door)
            stale.UnionWith(cells);
        return Task.Run(Cut);
    }

    /// <summary>Updates the mesh. One caller does the work for all that wait.</summary>
    void Cut()
    {
        lock (cutting)
        {
            (int, int)[] cells;
            WayGround[] changed;
            Outline[] outlines;
            lock (door)
            {
                if (stale.Count == 0)
                    return;
                cells = [.. stale];
                stale.Clear();
                changed = [.. cells.Where(grounds.ContainsKey).Select(cell => grounds[cell])];
                outlines = [.. blocked.Values];
            }
            var cut = changed.Select(ground =>
                new WayTile(ground, outlines.Where(outline => TilesUnder(outline).Contains((ground.Column, ground.Row)))));
            mesh = new WayMesh(mesh.Tiles.Where(tile => !cells.Contains((tile.Column, tile.Row))).Concat(cut));
        }
    }
}
