namespace Content;

/// <summary>
/// Makes the smaller sizes of a picture, each half as wide and high as the one before. Pixels are averaged as linear light instead of sRGB
/// values, and transparent pixels don't affect the colour of their neighbours.
/// </summary>
static class PixelLevels
{
    static readonly float[] light = [.. Enumerable.Range(0, 256).Select(value => MathF.Pow(value / 255f, 2.2f))];

    public static List<byte[]> Make(int width, int height, byte[] pixels)
    {
        var levels = new List<byte[]> { pixels };
        while (width > 1 || height > 1)
        {
            levels.Add(Halve(levels[^1], width, height));
            (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1));
        }
        return levels;
    }

    static byte[] Halve(byte[] from, int width, int height)
    {
        var halfWidth = Math.Max(width / 2, 1);
        var halfHeight = Math.Max(height / 2, 1);
        var half = new byte[halfWidth * halfHeight * 4];
        for (var y = 0; y < halfHeight; y++)
            for (var x = 0; x < halfWidth; x++)
            {
                float r = 0, g = 0, b = 0, alpha = 0;
                for (var corner = 0; corner < 4; corner++)
                {
                    var at = (Math.Min(2 * y + corner / 2, height - 1) * width + Math.Min(2 * x + corner % 2, width - 1)) * 4;
                    var weight = from[at + 3] / 255f;
                    r += light[from[at]] * weight;
                    g += light[from[at + 1]] * weight;
                    b += light[from[at + 2]] * weight;
                    alpha += weight;
                }
                var to = (y * halfWidth + x) * 4;
                half[to] = Number(r / alpha);
                half[to + 1] = Number(g / alpha);
                half[to + 2] = Number(b / alpha);
                half[to + 3] = (byte)MathF.Round(alpha / 4 * 255);
            }
        return half;
    }

    static byte Number(float brightness) => float.IsFinite(brightness) ? (byte)MathF.Round(MathF.Pow(brightness, 1 / 2.2f) * 255) : (byte)0;
}
