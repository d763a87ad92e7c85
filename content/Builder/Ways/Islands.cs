using Core.Ways;

namespace Content.Ways;

/// Closes what nobody can walk to, such as roofs and courtyards: the largest piece of ground stays.
static class Islands
{
    internal static void Close(WayGround[] grounds)
    {
        var mesh = new WayMesh(grounds.AsParallel().AsOrdered().Select(static ground => new WayTile(ground, [])));
        var pieces = new int[mesh.AreaCount];
        var largest = 0;
        var most = 0L;
        var piece = 0;
        var open = new Stack<int>();
        var neighbours = new List<int>();
        for (var slot = 0; slot < mesh.Tiles.Length; slot++)
            for (var area = 0; area < mesh.Tiles[slot].Areas.Length; area++)
            {
                if (Fill(slot << 16 | area, piece + 1) is var size && size == 0)
                    continue;
                piece++;
                if (size > most)
                {
                    largest = piece;
                    most = size;
                }
            }
        for (var slot = 0; slot < mesh.Tiles.Length; slot++)
            for (var cell = 0; cell < grounds[slot].Heights.Length; cell++)
                if (mesh.Tiles[slot].At(cell % WayGround.Cells, cell / WayGround.Cells) is var area && area != WayTile.None
                    && pieces[mesh.IndexOf(slot << 16 | area)] != largest)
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
