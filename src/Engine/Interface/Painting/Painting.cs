/*
 * Keeps an element's painting as tiles in the atlas, one for each cell of at most 1022 by 1022
 * pixels. Write prepares the cells after Forget or a change of scale, then paints the missing ones
 * that are in sight and adds their quads. Tiles stay taken until Release gives them back, which
 * Prepare also calls when it can't reuse them.
 */
namespace Engine.Interface;

/// <summary>
/// Caches what an element has painted until it changes. Large paintings are divided into cells, which are only painted when they become
/// visible.
/// </summary>
sealed class Painting(Element element)
{
    Tile?[] cells = [];
    Rect area;
    int columns;
    float scale;
    bool isValid;

    /// <summary>
    /// Keeps the tiles, so that Prepare can paint over a single one.
    /// </summary>
    internal void Forget() => isValid = false;

    internal void Release()
    {
        foreach (var cell in cells)
            if (cell is { } tile)
                Atlas.Release(tile);
        cells = [];
        isValid = false;
    }

    internal void Write(ref QuadWriter to)
    {
        if (!isValid || scale != to.Scale)
            Prepare(to.Scale);
        if (cells.Length == 0)
            return;
        var tint = element.PaintedColor ?? Color.White;
        var (width, height) = SizeInPixels();
        for (var i = 0; i < cells.Length; i++)
        {
            // At 2500 pixels wide there are three columns, and cell 4 starts at (1022, 1022).
            var (x, y) = (i % columns * Atlas.LargestTile, i / columns * Atlas.LargestTile);
            var size = new Vector2(Math.Min(Atlas.LargestTile, width - x), Math.Min(Atlas.LargestTile, height - y));
            var corner = area.Position + new Vector2(x, y) / scale;
            if (!to.Sees(new Rect(corner.X, corner.Y, size.X / scale, size.Y / scale)))
                continue;
            cells[i] ??= Paint(x, y, (int)size.X, (int)size.Y);
            to.AddPixels(cells[i]!.Value, corner, tint);
        }
    }

    (int Width, int Height) SizeInPixels() => ((int)MathF.Ceiling(area.Width * scale), (int)MathF.Ceiling(area.Height * scale));

    void Prepare(float newScale)
    {
        // Measured before area and scale change, since the existing tile still has this size.
        var old = SizeInPixels();
        area = element.PaintedArea;
        scale = newScale;
        var (width, height) = SizeInPixels();
        if (width <= 0 || height <= 0)
        {
            Release();
            // An empty area counts as prepared, so Write doesn't measure it again each time.
            isValid = true;
            return;
        }
        columns = (width + Atlas.LargestTile - 1) / Atlas.LargestTile;
        // Reuses the area in the atlas if the size hasn't changed, as with gauges and clocks.
        if (cells is [{ } only] && old == (width, height))
            cells[0] = Paint(0, 0, width, height, only);
        else
        {
            Release();
            cells = new Tile?[columns * ((height + Atlas.LargestTile - 1) / Atlas.LargestTile)];
        }
        isValid = true;
    }

    Tile Paint(int x, int y, int width, int height, Tile? into = null)
    {
        var tile = into ?? Atlas.Take(width, height);
        var canvas = Easel.Begin(width, height);
        // Points pass through these steps in reverse: the area's corner moves to zero, units
        // become pixels, then the cell's corner moves to zero.
        canvas.Translate(-x, -y);
        canvas.Scale(scale);
        canvas.Translate(-area.X, -area.Y);
        element.Paint(new Painter(canvas));
        Easel.End(tile);
        return tile;
    }
}
