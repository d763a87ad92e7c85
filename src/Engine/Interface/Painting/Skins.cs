using SkiaSharp;

namespace Engine.Interface;

/// <summary>Provides boxes, frames and shadows of any size from small images that are painted once, then stretched and tinted.</summary>
static class Skins
{
    static readonly Dictionary<(float Radius, Vector4 Frame, float Blur), Skin> known = [];

    /// <summary>Returns a filled box. All lengths are in pixels.</summary>
    internal static Skin Box(float radius) => Get(radius, default, 0);

    /// <summary>Returns a frame. The widths are for left, top, right and bottom.</summary>
    internal static Skin Frame(float radius, Vector4 widths) => Get(radius, widths, 0);

    internal static Skin Shadow(float radius, float blur) => Get(radius, default, blur);

    static Skin Get(float radius, Vector4 frame, float blur)
    {
        var key = (MathF.Round(radius * 2) / 2, frame, MathF.Round(blur));
        if (!known.TryGetValue(key, out var skin))
            known[key] = skin = Paint(key.Item1, frame, key.Item3);
        return skin;
    }

    static Skin Paint(float radius, Vector4 frame, float blur)
    {
        // A transparent border of one pixel smooths the edges of rotated boxes.
        var overhang = 1 + MathF.Ceiling(blur * 1.5f);
        var widest = MathF.Max(MathF.Max(frame.X, frame.Y), MathF.Max(frame.Z, frame.W));
        // Adds a pixel, so that filtering doesn't mix the edge into the stretched middle.
        var edge = Math.Min((int)(overhang + MathF.Ceiling(MathF.Max(radius + blur * 1.5f, widest))) + 1, Atlas.LargestTile / 2 - 1);
        var size = 2 * edge + 1;
        var canvas = Easel.Begin(size, size);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        using var softness = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur / 2) : null;
        paint.MaskFilter = softness;
        var outer = new SKRect(overhang, overhang, size - overhang, size - overhang);
        using var outline = new SKRoundRect(outer, radius);
        if (frame == default)
            canvas.DrawRoundRect(outline, paint);
        else
        {
            var inner = new SKRect(outer.Left + frame.X, outer.Top + frame.Y, outer.Right - frame.Z, outer.Bottom - frame.W);
            using var hole = new SKRoundRect();
            var (left, top) = (MathF.Max(radius - frame.X, 0), MathF.Max(radius - frame.Y, 0));
            var (right, bottom) = (MathF.Max(radius - frame.Z, 0), MathF.Max(radius - frame.W, 0));
            hole.SetRectRadii(inner, [new(left, top), new(right, top), new(right, bottom), new(left, bottom)]);
            canvas.DrawRoundRectDifference(outline, hole, paint);
        }
        var tile = Atlas.Take(size, size);
        Easel.End(tile);
        return new Skin(tile, edge, overhang);
    }
}
