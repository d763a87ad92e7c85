using Core.Ways;

namespace Content.Ways;

/// <summary>
/// Closes ground that nobody can walk to, such as roofs and courtyards. The largest connected piece stays open, and pieces of similar size,
/// such as the floors of a house that only lifts connect.
/// </summary>
static class Islands
{
    /// <summary>Least size of a piece of ground that stays open, as a share of the largest piece.</summary>
    const double Least = 0.5;

    internal static void Close(WayGround[] grounds)
    {
        var mesh = new WayMesh(grounds.AsParallel().AsOrdered().Select(static ground => new WayTile(ground, [])));
        var pieces = new int[mesh.AreaCount];
        // Size of each piece of ground in cells, by the piece's number. Numbers begin at 1; 0 marks areas without a piece so far.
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

        // Gives a number to everything that can be reached from the start, and returns its size in cells.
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
