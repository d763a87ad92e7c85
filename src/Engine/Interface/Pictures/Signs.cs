using Engine.Assets;
using SkiaSharp;

namespace Engine.Interface;

/// All signs of the interface, from one text file: a name, then paths on a grid of 24 units, parted by #.
/// F fills a path, S draws its line, 2 units wide.
public static class Signs
{
    public const string Address = "UI/Signs.txt";

    internal const int Grid = 24;

    static readonly Dictionary<(string, int), Tile> painted = [];
    static Dictionary<string, string[]>? paths;

    public static bool Has(string name) => (paths ??= Load()).ContainsKey(name);

    /// Null when the text is sound, otherwise what is wrong, with its line.
    public static (int Line, string Fault)? Check(string text)
    {
        var line = 0;
        foreach (var row in text.Split('\n'))
        {
            line++;
            if (row.Trim().Length == 0)
                continue;
            var (name, parts) = Split(row);
            foreach (var part in parts)
            {
                using var path = part.Length > 1 && part[0] is 'F' or 'S' ? SKPath.ParseSvgPathData(part[1..]) : null;
                if (path == null)
                    return (line, $"the sign '{name}' has a path that can't be read: {part}");
            }
        }
        return null;
    }

    /// After the file has changed.
    public static void Reload()
    {
        paths = null;
        foreach (var tile in painted.Values)
            Atlas.Release(tile);
        painted.Clear();
    }

    internal static Tile Get(string name, int pixels)
    {
        pixels = Math.Min(pixels, Atlas.LargestTile);
        if (!painted.TryGetValue((name, pixels), out var tile))
            painted[(name, pixels)] = tile = Paint(name, pixels);
        return tile;
    }

    static Tile Paint(string name, int pixels)
    {
        var canvas = Easel.Begin(pixels, pixels);
        canvas.Scale(pixels / (float)Grid);
        if (!(paths ??= Load()).TryGetValue(name, out var parts))
        {
            Log.Warning($"There is no sign '{name}' in {Address}.");
            parts = ["S M3 3H21V21H3Z M3 3 21 21 M21 3 3 21"];
        }
        using var fill = new SKPaint { IsAntialias = true, Color = SKColors.White };
        using var stroke = new SKPaint
        {
            IsAntialias = true, Color = SKColors.White, IsStroke = true, StrokeWidth = 2, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
        };
        foreach (var part in parts)
            using (var path = SKPath.ParseSvgPathData(part[1..]))
                if (path != null)
                    canvas.DrawPath(path, part[0] == 'S' ? stroke : fill);
        var tile = Atlas.Take(pixels, pixels);
        Easel.End(tile);
        return tile;
    }

    static Dictionary<string, string[]> Load()
    {
        if (!AssetStore.Default.Has(Address))
        {
            Log.Warning($"There is no file of signs, {Address}: build the content.");
            return [];
        }
        var text = System.Text.Encoding.UTF8.GetString(AssetStore.Default.Read(Address));
        return text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(Split).ToDictionary(sign => sign.Name, sign => sign.Parts);
    }

    static (string Name, string[] Parts) Split(string row)
    {
        var words = row.Trim().Split(' ', 2, StringSplitOptions.TrimEntries);
        return (words[0], words.Length < 2 ? [""] : words[1].Split('#', StringSplitOptions.TrimEntries));
    }
}
