using Core.Ways;

namespace Content.Ways;

/// Closes what nobody can walk to, such as roofs and courtyards: the largest piece of ground stays, and those that are nearly as large, such as
/// the floors of a house that only lifts join.
static class Islands
{
    /// Of the largest.
    const double Least = 0.5;

    internal static void Close(WayGround[] grounds)
    {
        var mesh = new WayMesh(grounds.AsParallel().AsOrdered().Select(static ground => new WayTile(ground, [])));
        var pieces = new int[mesh.AreaCount];
        // By number; the first has none.
        var sizes = new List<long> { 0 };
        var open = new Stack<int>();
        var neighbours = new List<int>();
        for (var slot = 0; slot < mesh.Tiles.Length; slot++)
            for (var area = 0; area < mesh.Tiles[slot].Areas.Length; area++)
                if (Fill(slot << 16 | area, sizes.Count) is > 0 and var size)
                    sizes.Add(size);
        var least = sizes.Max() * Least;
        for (var slot = 0; slot < mesh.Tiles.Length; slot++)
            for (var cell = 0; cell < grounds[slot].Heights.Length; cell++)
                if (mesh.Tiles[slot].At(cell % WayGround.Cells, cell / WayGround.Cells) is var area && area != WayTile.None
                    && sizes[pieces[mesh.IndexOf(slot << 16 | area)]] < least)
                    grounds[slot].Heights[cell] = WayGround.Closed;

        // Gives the number to all that one can walk to from there, and returns how many cells that are.
        long Fill(int start, int number)
        {
            var size = 0L;
            open.Push(start);
            while (open.TryPop(out var area))
            {
                if (pieces[mesh.IndexOf(area)] != 0)
                    continue;
                pieces[mesh.IndexOf(area)] = number;
                var (minX, minZ, maxX, maxZ) = mesh.BoxOf(area);
                size += (long)(maxX - minX) * (maxZ - minZ);
                neighbours.Clear();
                mesh.Neighbours(area, neighbours);
                neighbours.ForEach(open.Push);
            }
            return size;
        }
    }
}
