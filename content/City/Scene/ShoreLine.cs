namespace City.Scene;

/// <summary>
/// Draws the reflection of the shore in the sea: the houses behind the shore as one row of pixels, from the city's left end to its right.
/// The colour is that of the walls, and alpha their height.
/// </summary>
static class ShoreLine
{
    internal const string Address = "City/Shore.png";

    /// <summary>Distance in metres that the row covers to each side.</summary>
    internal const int Reach = 1024;

    /// <summary>Width of a pixel in metres.</summary>
    internal const int Pixel = 4;

    /// <summary>Height in metres that alpha 255 stands for.</summary>
    internal const int Highest = 64;

    /// <summary>Distance in metres behind the shore up to which a house is reflected.</summary>
    const float Depth = 130;

    /// <summary>Number of pixels over which a house's edge fades, since moving water has no sharp reflections.</summary>
    const int Blur = 3;

    internal static void Draw(IOutput output, CityPlan plan)
    {
        const int count = 2 * Reach / Pixel;
        var sharp = new Vector4[count];
        foreach (var house in plan.Houses)
        {
            var away = plan.Streets.Shore - house.Middle.Y;
            if (MathF.Abs(away) > Depth)
                continue;
            // Houses farther back are partly hidden by those in front.
            var height = house.Design.Height * (1 - MathF.Abs(away) / Depth * 0.35f);
            var half = MathF.Max(MathF.Abs(house.Facing.X) > 0.7f ? house.Size.Y : house.Size.X, Pixel) / 2;
            var color = Color32.Rgb(house.WallColor);
            for (var i = IndexOf(house.Middle.X - half); i <= IndexOf(house.Middle.X + half); i++)
                if (i >= 0 && i < count && height > sharp[i].W)
                    sharp[i] = new Vector4(color.R, color.G, color.B, height);
        }
        // Gaps take the colours of adjacent houses, so that edges don't become dark.
        for (var i = 1; i < count; i++)
            if (sharp[i].W == 0)
                sharp[i] = sharp[i - 1] with { W = 0 };
        for (var i = count - 2; i >= 0; i--)
            if (sharp[i].W == 0 && sharp[i].X == 0)
                sharp[i] = sharp[i + 1] with { W = 0 };
        var pixels = new byte[count * 4];
        for (var i = 0; i < count; i++)
        {
            var sum = Vector4.Zero;
            var weights = 0f;
            for (var j = -Blur * 2; j <= Blur * 2; j++)
            {
                var weight = MathF.Exp(-(float)(j * j) / (Blur * Blur));
                sum = sum + sharp[Math.Clamp(i + j, 0, count - 1)] * weight;
                weights = weights + weight;
            }
            sum /= weights;
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) =
                ((byte)sum.X, (byte)sum.Y, (byte)sum.Z, (byte)Math.Min(sum.W * 255 / Highest, 255));
        }
        output.AddTexture(Address, count, 1, pixels);

        static int IndexOf(float x) => (int)((x + Reach) / Pixel);
    }
}
