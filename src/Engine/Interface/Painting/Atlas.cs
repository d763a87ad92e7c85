/*
 * Divides 2048-texel textures into areas for tiles, first fit. Take rounds the height up to a
 * shelf height and tries the pages in turn, adding one when none has room. Release finds the shelf
 * again from the tile's position and gives its stretch back. Both count a border of one texel
 * around the tile, so their offsets must stay in step. The free stretches of a shelf are kept
 * sorted, and neighbours are merged.
 */
using Engine.Drawing;

namespace Engine.Interface;

/// <summary>
/// Packs small paintings into large textures, so that many of them can be drawn at once. Each page is divided into shelves of a certain
/// height, and each shelf has a list of free stretches.
/// </summary>
static class Atlas
{
    /// <summary>
    /// With its border, the largest tile takes 1024 texels, half a page, so a new page has room for
    /// it.
    /// </summary>
    internal const int LargestTile = 1022;
    const int PageSize = 2048;

    sealed class Shelf(int y, int height)
    {
        internal readonly int Y = y, Height = height;
        internal readonly List<(int Start, int End)> Free = [(0, PageSize)];

        internal bool IsEmpty => Free.Count == 1 && Free[0] == (0, PageSize);
    }

    sealed class Page
    {
        internal readonly Texture Texture = new(PageSize, PageSize, "interface");
        internal readonly List<Shelf> Shelves = [];
    }

    static readonly List<Page> pages = [];

    /// <summary>Reserves an area with a free border of one texel.</summary>
    internal static Tile Take(int width, int height)
    {
        var neededWidth = width + 2;
        var neededHeight = ToShelfHeight(height + 2);
        foreach (var page in pages)
            if (TryTake(page, neededWidth, neededHeight) is var (x, y))
                return new Tile(page.Texture, x + 1, y + 1, width, height);
        pages.Add(new Page());
        var (newX, newY) = TryTake(pages[^1], neededWidth, neededHeight)!.Value;
        return new Tile(pages[^1].Texture, newX + 1, newY + 1, width, height);
    }

    internal static void Release(Tile tile)
    {
        var page = pages.Find(page => page.Texture == tile.Texture)!;
        var shelf = page.Shelves.Find(shelf => shelf.Y == tile.Y - 1)!;
        var start = tile.X - 1;
        var end = tile.X + tile.Width + 1;
        // Finds the first stretch to the right, where the freed one belongs. Merging on both sides
        // lets an unused shelf return to one full stretch, as IsEmpty expects.
        var at = shelf.Free.FindIndex(free => free.Start >= end);
        if (at < 0)
            at = shelf.Free.Count;
        if (at < shelf.Free.Count && shelf.Free[at].Start == end)
        {
            end = shelf.Free[at].End;
            shelf.Free.RemoveAt(at);
        }
        if (at > 0 && shelf.Free[at - 1].End == start)
            shelf.Free[at - 1] = (shelf.Free[at - 1].Start, end);
        else
            shelf.Free.Insert(at, (start, end));
        // Only shelves at the end can go, because a new one starts where the last one ends. An
        // empty shelf in between stays, for tiles of its height or lower.
        while (page.Shelves.Count > 0 && page.Shelves[^1].IsEmpty)
            page.Shelves.RemoveAt(page.Shelves.Count - 1);
    }

    static (int X, int Y)? TryTake(Page page, int width, int height)
    {
        foreach (var shelf in page.Shelves)
            if ((shelf.Height == height || shelf.IsEmpty && shelf.Height > height) && TryTake(shelf, width) is { } x)
                return (x, shelf.Y);
        var y = page.Shelves.Count == 0 ? 0 : page.Shelves[^1].Y + page.Shelves[^1].Height;
        if (y + height > PageSize)
            return null;
        page.Shelves.Add(new Shelf(y, height));
        return (TryTake(page.Shelves[^1], width)!.Value, y);
    }

    static int? TryTake(Shelf shelf, int width)
    {
        for (var i = 0; i < shelf.Free.Count; i++)
        {
            var (start, end) = shelf.Free[i];
            if (end - start < width)
                continue;
            if (end - start == width)
                shelf.Free.RemoveAt(i);
            else
                shelf.Free[i] = (start + width, end);
            return start;
        }
        return null;
    }

    /// <summary>Rounds up a height. With few different heights, shelves are filled better.</summary>
    static int ToShelfHeight(int height)
    {
        // For example, 22 becomes 24, 70 becomes 96 and 300 becomes 384.
        var step = height <= 64 ? 8 : height <= 256 ? 32 : 128;
        return (height + step - 1) / step * step;
    }
}
