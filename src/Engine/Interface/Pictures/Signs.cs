using Engine.Assets;
using SkiaSharp;

namespace Engine.Interface;

/// <summary>
/// Vector icons of a single colour, drawn from SVG paths on a grid of 24 units. The parts of a file are separated by "#". F fills a path,
/// and S draws its outline with a width of 2 units.
/// </summary>
public static class Signs
{
    const string Folder = "UI/Signs/", Ending = ".sign";

    /// <summary>Icon for missing files: a crossed box.</summary>
    const string Placeholder = "S M3 3H21V21H3ZM3 3 21 21M21 3 3 21";

    internal const int Grid = 24;

    static readonly Dictionary<(string, int), Tile> painted = [];

    public static string AddressOf(string name) => Folder + name + Ending;

    public static bool IsSound(string paths)
    {
        foreach (var part in paths.Split('#', StringSplitOptions.TrimEntries))
        {
            using var path = part.Length > 1 && part[0] is 'F' or 'S' ? SKPath.ParseSvgPathData(part[1..]) : null;
            if (path == null)
                return false;
        }
        return true;
    }

    /// <summary>Discards all painted icons after a file has changed.</summary>
    internal static void Forget()
    {
        foreach (var tile in painted.Values)
            Atlas.Release(tile);
        painted.Clear();
    }

    internal static bool IsSign(string address) => address.StartsWith(Folder, StringComparison.Ordinal);

    internal static Tile Get(string name, int pixels)
    {
        pixels = Math.Min(pixels, Atlas.LargestTile);
        if (!painted.TryGetValue((name, pixels), out var tile))
            painted[(name, pixels)] = tile = Paint(name, pixels);
        return tile;
    }

    static Tile Paint(string name, int pixels)
    {
        var paths = Layouts.Read(AddressOf(name));
        var canvas = Easel.Begin(pixels, pixels);
        canvas.Scale(pixels / (float)Grid);
        using var fill = new SKPaint { IsAntialias = true, Color = SKColors.White };
        using var stroke = new SKPaint
        {
            IsAntialias = true, Color = SKColors.White, IsStroke = true, StrokeWidth = 2, StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        foreach (var part in (IsSound(paths) ? paths : Placeholder).Split('#', StringSplitOptions.TrimEntries))
            using (var path = SKPath.ParseSvgPathData(part[1..]))
                canvas.DrawPath(path, part[0] == 'S' ? stroke : fill);
        var tile = Atlas.Take(pixels, pixels);
        Easel.End(tile);
        return tile;
    }
}
