/*
 * Converts colours for Skia, with channels clamped to 0 to 1, so 0.5 becomes 128.
 */
using SkiaSharp;

namespace Engine.Interface;

static class SkiaExtensions
{
    internal static SKColor ToSkia(this Color color) => new(ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));

    static byte ToByte(float value) => (byte)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
